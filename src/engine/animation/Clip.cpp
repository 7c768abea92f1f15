#include "engine/animation/Clip.h"
#include "engine/core/Actions.h"
#include "engine/core/DataFile.h"
#include "engine/core/DataFolder.h"
#include "engine/interface/Groups.h"
#include "engine/interface/Rectangle.h"

const Curve& CurveOf(Motion motion)
{
    static const Curve curves[] = {{{{0, 0, 2.9f, 2.9f}, {0.6f, 1.05f, 0, 0}, {1, 1, 0, 0}}},
                                   {{{0, 0, 0, 0}, {1, 1, 0, 0}}},
                                   {{{0, 0, 7.5f, 7.5f}, {0.45f, 1.3f, 0, 0}, {1, 1, 0, 0}}},
                                   {{{0, 0, 1, 1}, {1, 1, 1, 1}}}};
    return curves[int(motion)];
}

// --- reading

namespace
{
std::map<std::string, Clip, std::less<>>& All()
{
    static auto* const all = new std::map<std::string, Clip, std::less<>>;
    return *all;
}
bool loaded = false;
int errorCount = 0;

std::vector<float> Numbers(std::string_view word) // "0.4,12"; empty if it contains anything else
{
    std::vector<float> numbers;
    for (const char *at = word.data(), *end = at + word.size(); at < end;)
    {
        float number;
        const auto read = std::from_chars(at, end, number);
        if (read.ec != std::errc() || (read.ptr < end && *read.ptr != ','))
            return {};
        numbers.push_back(number);
        at = read.ptr + 1;
    }
    return numbers;
}

struct Timing
{
    float start = 0, time = 0;
    Motion motion = Motion::Slide;
};

class ClipReader
{
public:
    ClipReader(Clip& clip, DataErrors& errors) : clip(clip), errors(errors) {}
    void Read(const DataNode& node)
    {
        Timing whole;
        for (const auto& [name, value] : node.parts.front().fields)
            if (name == "loop")
                clip.loop = value.text == "true";
        ReadTiming(node, whole);
        clip.length = whole.time;
        ReadNode(node, "", whole);
        for (const DataNode& child : node.children)
            ReadChild(child, "", whole);
        for (const ClipTrack& track : clip.tracks)
            clip.length = std::max(clip.length, track.call.empty() ? track.curve.keys.back().time : track.start);
    }

private:
    void ReadChild(const DataNode& node, const std::string& above, Timing timing)
    {
        if (node.kind != DataNode::Kind::Existing)
            errors.Add(node.line, "write a dot before the object that the clip moves");
        const std::string path = above.empty() ? node.name : Join(above, "/", node.name);
        ReadTiming(node, timing);
        ReadNode(node, path, timing);
        for (const DataNode& child : node.children)
            ReadChild(child, path, timing);
    }

    void ReadTiming(const DataNode& node, Timing& timing)
    {
        for (const auto& [name, value] : node.parts.front().fields)
        {
            if (name == "motion")
            {
                constexpr std::string_view names[] = {"Slide", "Flight", "Pop", "Straight"};
                const auto found = std::find(std::begin(names), std::end(names), value.text);
                if (found == std::end(names))
                    errors.Add(value.line, Join("there is no motion \"", value.text, "\""));
                else
                    timing.motion = Motion(found - names);
            }
            else if (name == "time" || name == "start")
            {
                const std::vector<float> number = Numbers(value.text);
                if (number.size() == 1)
                    (name == "time" ? timing.time : timing.start) = number[0];
                else
                    errors.Add(value.line, Join(name, " needs a number of seconds"));
            }
        }
    }

    void ReadNode(const DataNode& node, const std::string& path, const Timing& timing)
    {
        for (const DataNode::Part& part : node.parts)
            for (const auto& [name, value] : part.fields)
            {
                if (part.component.empty() && (name == "time" || name == "start" || name == "motion" || name == "loop"))
                    continue;
                ClipTrack track{path, part.component, name, part.number, {}, timing.start, {}, value.line};
                if (part.component.empty() && name == "call")
                    track.call = value.text;
                else if (!ReadCurve(value, timing, track.curve))
                {
                    errors.Add(value.line, Join(name, " needs a number, two (from, to) or a list of keys"));
                    continue;
                }
                clip.tracks.push_back(std::move(track));
            }
    }

    static bool ReadCurve(const DataValue& value, const Timing& timing, Curve& curve)
    {
        if (value.kind == DataValue::Kind::List)
        {
            for (const DataValue& item : value.items)
            {
                const std::vector<float> key = Numbers(item.text);
                if (key.size() != 2 && key.size() != 3)
                    return false;
                curve.keys.push_back({timing.start + key[0], key[1], 0, 0});
                if (key.size() == 3)
                    curve.keys.back().inSlope = curve.keys.back().outSlope = key[2];
                else if (curve.keys.size() > 1) // a straight line from the previous key
                {
                    CurveKey &last = curve.keys[curve.keys.size() - 2], &now = curve.keys.back();
                    last.outSlope = now.inSlope = (now.value - last.value) / std::max(now.time - last.time, 1e-5f);
                }
            }
            return !curve.keys.empty();
        }
        const std::vector<float> ends = value.text == "true" ? std::vector<float>{1} : Numbers(value.text);
        if (ends.size() == 1)
            curve.keys = {{timing.start, ends[0], 0, 0}};
        else if (ends.size() == 2)
            for (CurveKey key : CurveOf(timing.motion).keys)
            {
                const float way = ends[1] - ends[0], time = std::max(timing.time, 1e-4f);
                curve.keys.push_back({timing.start + key.time * time, ends[0] + key.value * way,
                                      key.inSlope * way / time, key.outSlope * way / time});
            }
        return !curve.keys.empty();
    }

    Clip& clip;
    DataErrors& errors;
};
}

int Clip::LoadAll()
{
    if (std::exchange(loaded, true))
        return errorCount;
    for (const std::string& path : ListData("clips", ".txt"))
    {
        DataErrors errors{path, {}};
        for (const DataNode& node : ParseObjects(ReadData(path).value_or(""), errors))
        {
            Clip& clip = All()[node.name];
            if (!clip.name.empty())
                errors.Add(node.line, Join("clip \"", node.name, "\" is also defined in ", clip.file));
            clip = {node.name, path, 0, false, {}};
            ClipReader(clip, errors).Read(node);
        }
        for (const std::string& line : errors.lines)
            LogError(line);
        errorCount += int(errors.lines.size());
    }
    return errorCount;
}

const Clip* Clip::Find(std::string_view name)
{
    LoadAll();
    const auto found = All().find(name);
    if (found != All().end())
        return &found->second;
    LogError("there is no clip \"", name, "\"");
    return nullptr;
}

void Clip::Forget()
{
    All().clear();
    loaded = false;
    errorCount = 0;
}

// --- playing

void BoundClip::Bind(const Clip& what, Object& root)
{
    clip = &what;
    targets.clear();
    for (const ClipTrack& track : what.tracks)
    {
        Target target{&track, track.path.empty() ? &root : root.Find(track.path), {}};
        if (const std::string missing = FindField(target); !missing.empty())
            LogError(what.file, ":", track.line, ": ", what.name, " on ", root.Path(), ": ", missing);
        else
            targets.push_back(target);
    }
}

// Finds the component and field that the track changes. Returns what the object lacks, or an empty text.
std::string BoundClip::FindField(Target& target)
{
    const ClipTrack& track = *target.track;
    if (!target.object)
        return Join("there is no \"", track.path, "\"");
    if (!track.call.empty())
        return {};
    std::string_view component = track.component, field = track.field;
    if (component.empty())
    {
        constexpr std::string_view own[] = {"x", "y", "z", "scale", "yaw", "pitch", "turn", "active"};
        if (std::ranges::count(own, field))
            return {};
        // The others are really fields of a component.
        if (field == "dx" || field == "dy")
        {
            component = "Rectangle", field = field == "dx" ? "shift.x" : "shift.y";
            Rectangle::Of(*target.object);
        }
        else if (field == "alpha")
        {
            component = "Fade";
            if (!target.object->Get<Fade>())
                target.object->Add<Fade>();
        }
        else
            return Join("an object has no \"", field, "\" to move");
    }
    const Class* const kind = Class::Find(component);
    target.component = kind ? target.object->Get(*kind, track.number) : nullptr;
    if (!target.component)
        return Join(track.path, " has no ", component);
    const size_t point = field.find('.');
    target.field = target.component->Kind().FindField(field.substr(0, point));
    if (point != field.npos)
        target.axis = int(std::string_view("xyzwrgba").find(field.back()) % 4);
    const Type* const type = target.field ? target.field->type : nullptr;
    const bool isSingle = type && (type->kind == Type::Kind::Flag || type->kind == Type::Kind::Whole ||
                                   type->kind == Type::Kind::Enum || type->floats == 1);
    const bool isNumber = type && (target.axis < 0 ? isSingle : target.axis < type->floats);
    return isNumber ? "" : Join(component, " has no number \"", field, "\"");
}

void BoundClip::Sample(float time, float weight) const
{
    for (const Target& target : targets)
        if (target.track->call.empty() && target.object)
            Set(target, target.track->curve.At(time), weight);
}

void BoundClip::Set(const Target& target, float value, float weight)
{
    const auto blend = [&](float now) { return weight < 1 ? LerpUnclamped(now, value, weight) : value; };
    if (target.field)
    {
        Component* const component = target.component.Get();
        if (!component)
            return;
        void* const at = target.field->In(component);
        if (target.axis >= 0)
        {
            float& number = static_cast<float*>(at)[target.axis];
            number = blend(number);
        }
        else
            target.field->type->Set(at, blend(float(target.field->type->Get(at))));
        return;
    }
    Object& object = *target.object;
    const std::string_view word = target.track->field;
    if (word == "active")
        object.SetActive(value >= 0.5f);
    else if (word == "scale")
        object.SetLocalScale(Vector3(blend(object.LocalScale().x)));
    else if (word == "yaw" || word == "pitch")
    {
        Vector3 euler = ToEuler(object.LocalRotation());
        float& angle = word == "yaw" ? euler.y : euler.x;
        angle = weight < 1 ? LerpAngle(angle, value, weight) : value;
        object.SetLocalRotation(FromEuler(euler));
    }
    else if (word == "turn") // clockwise on the screen
        object.SetLocalRotation(FromEuler(0, 0, -blend(DeltaAngle(0, -ToEuler(object.LocalRotation()).z))));
    else
    {
        const int axis = word == "x" ? 0 : word == "y" ? 1 : 2;
        if (Rectangle* const r = axis < 2 ? object.Get<Rectangle>() : nullptr)
        {
            Vector2 place = r->AnchoredPosition();
            place[axis] = blend(place[axis]);
            r->SetAnchoredPosition(place);
            return;
        }
        Vector3 place = object.LocalPosition();
        place[axis] = blend(place[axis]);
        object.SetLocalPosition(place);
    }
}

void BoundClip::Call(float from, float to) const
{
    const auto isDue = [=](const Target& target)
    {
        const ClipTrack& track = *target.track;
        return !track.call.empty() && track.start > from && track.start <= to && target.object;
    };
    if (std::ranges::none_of(targets, isDue))
        return;
    for (const Target& target : std::vector(targets)) // a copy, because a call can start another clip here
    {
        if (!isDue(target))
            continue;
        const std::string& call = target.track->call;
        const size_t bracket = call.find('(');
        Argument value;
        if (bracket != call.npos)
        {
            value.text = call.substr(bracket + 1, call.size() - bracket - 2);
            if (const std::vector<float> number = Numbers(value.text); number.size() == 1)
                value.number = double(number[0]);
            else
                value.number = value.text == "true";
        }
        bool called = false;
        for (Component* component : std::vector(target.object->Components()))
            called = called || CallByName(*component, std::string_view(call).substr(0, bracket), value);
        if (!called)
            LogError("nothing on ", target.object->Path(), " can ", call);
    }
}
