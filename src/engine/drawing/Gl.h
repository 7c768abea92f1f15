#pragma once
// A thin layer over OpenGL ES 3.0 for the engine's own drawing; no name of it leaves Gl.cpp.
// Everything here needs the main thread and a current context. A run without one draws nothing and makes none of these.
#include "engine/maths/Maths.h"
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string_view>

// A corner program and a pixel program. A mistake in them is logged with their name, and nothing is drawn.
class GlProgram
{
public:
    GlProgram() = default;
    // `defines` goes in front of both: "#define DISSOLVE\n". Version and precision lines are added.
    GlProgram(const char* name, std::string_view corner, std::string_view pixel, std::string_view defines = {});
    ~GlProgram();
    GlProgram(GlProgram&& other) noexcept { std::swap(id, other.id); }
    GlProgram& operator=(GlProgram&& other) noexcept { return std::swap(id, other.id), *this; }

    explicit operator bool() const { return id != 0; }
    void Use() const;
    int Find(const char* uniform) const; // once, after making it; -1 if unused, and setting that does nothing

    // All of these need the program in use. What changes between draws belongs to the corner program:
    // on the software driver a changed value of the pixel program costs thirty times as much.
    static void Set(int uniform, int value); // also the place of a texture
    static void Set(int uniform, float value);
    static void Set(int uniform, Vector2 value);
    static void Set(int uniform, Vector3 value);
    static void Set(int uniform, Vector4 value);
    static void Set(int uniform, const Color& value) { Set(uniform, Vector4(value.r, value.g, value.b, value.a)); }
    static void Set(int uniform, const Matrix4& value) { Set(uniform, std::span(&value, 1)); }
    static void Set(int uniform, std::span<const Matrix4> values);
    static void Set(int uniform, std::span<const Vector3> values);

private:
    unsigned id = 0;
};

enum class GlType
{
    Float,
    Byte,
    SignedByte,
    Short,
    SignedShort
};

struct GlField // one input of the corner program, `layout(location = its place in the list)`
{
    GlType type;
    int count;          // 1 to 4
    int offset;         // bytes from the start of the corner
    bool toOne = false; // whole numbers arrive as 0 to 1, or -1 to 1
};

// Corners and, if wanted, the order in which they make triangles.
class GlGeometry
{
public:
    GlGeometry() = default;
    GlGeometry(int cornerBytes, std::initializer_list<GlField> fields);
    ~GlGeometry();
    GlGeometry(GlGeometry&& other) noexcept { Swap(other); }
    GlGeometry& operator=(GlGeometry&& other) noexcept { return Swap(other), *this; }

    explicit operator bool() const { return layout != 0; }
    // `often`: new in every frame. It may grow and shrink.
    void SetCorners(const void* data, std::size_t bytes, bool often = false);
    void SetIndices(std::span<const std::uint16_t> indices, bool often = false);
    void SetIndices(std::span<const std::uint32_t> indices, bool often = false);
    void Draw(std::size_t first, std::size_t count) const; // indices, or corners if there are none

private:
    void Swap(GlGeometry& other) noexcept;
    void SetIndexData(const void* data, std::size_t bytes, int size, bool often);
    unsigned layout = 0, corners = 0, indices = 0;
    int indexBytes = 0;
};

enum class GlFormat
{
    Grey,   // 1 byte, read as red; green is 1
    Pair,   // 2 bytes, read as red and green
    Color,  // 4 bytes
    Opaque, // 3 bytes: without alpha
    Depth   // read as a shadow sampler does: how much of the place is not further than asked
};

struct GlTextureForm
{
    int width = 0, height = 0;
    GlFormat format = GlFormat::Color;
    int depth = 0;              // above 0: a block of so many pictures
    bool smooth = true;         // between texels
    bool smallerCopies = false; // for what is drawn smaller than it is; made by `MakeSmallerCopies`
    bool repeat = false;
};

class GlTexture
{
public:
    GlTexture() = default;
    explicit GlTexture(const GlTextureForm& form, const void* texels = nullptr); // rows from the first one given
    ~GlTexture();
    GlTexture(GlTexture&& other) noexcept { Swap(other); }
    GlTexture& operator=(GlTexture&& other) noexcept { return Swap(other), *this; }

    explicit operator bool() const { return id != 0; }
    const GlTextureForm& Form() const { return form; }
    void Fill(int x, int y, int width, int height, const void* texels); // a part of it
    void MakeSmallerCopies();
    void Bind(int unit) const;

private:
    friend class GlTarget;
    void Swap(GlTexture& other) noexcept;
    unsigned id = 0;
    GlTextureForm form;
};

// Something to draw into besides the window.
class GlTarget
{
public:
    GlTarget() = default;
    // Draws into the texture, which must outlive it, with depth and stencil of its own if wanted.
    explicit GlTarget(const GlTexture& texture, bool withDepth = false);
    GlTarget(int width, int height, int samples); // several, for `CopyTo`, or 0; depth and stencil included
    ~GlTarget();
    GlTarget(GlTarget&& other) noexcept { Swap(other); }
    GlTarget& operator=(GlTarget&& other) noexcept { return Swap(other), *this; }

    explicit operator bool() const { return id != 0; }
    int Width() const { return width; }
    int Height() const { return height; }
    void Bind() const;
    static void BindWindow();
    void ReplaceWindow() const { window = id; } // all that is drawn into the window comes here, until it shows this
    void ShowInWindow(int windowWidth, int windowHeight) const; // stretched
    // Colors only, the same part of both. Joins several samples; otherwise it may shrink or enlarge.
    void CopyTo(const GlTarget* to, const Rect& from, const Rect& into) const; // none: the window
    static void CopyWindow(const GlTarget& to, const Rect& from, const Rect& into);

private:
    void Swap(GlTarget& other) noexcept;
    static inline unsigned window = 0;
    unsigned id = 0, color = 0, depth = 0;
    int width = 0, height = 0;
};

enum class GlBlend
{
    Off,
    Over,    // colors are multiplied by their alpha already: alpha 1 covers, alpha 0 adds light
    Highest, // keeps the greater value of each part
    Multiply // darkens what is there, each color by itself
};

// The few switches that drawing needs. They stay as they were left: set what you rely on.
struct Gl
{
    static void SetBlend(GlBlend blend);
    static void SetDepth(bool test, bool write);
    static void SetFaces(bool frontOnly, bool mirrored = false); // clockwise is the front, unless mirrored
    static void SetColorWriting(bool on);
    static void SetStencilOnce(bool on); // each pixel is drawn only the first time, until the stencil is cleared
    static void SetDepthOffset(float slope, float units);
    static void SetViewport(const Rect& pixels); // from the lower left corner
    static void SetScissor(const Rect& pixels);
    static void NoScissor();
    static void Clear(const Color* color, bool depthAndStencil); // inside the scissor; switches depth writing on
    static void ReadPixels(int x, int y, int width, int height, std::uint8_t* rgba); // rows from below
    static void Finish();                                                            // waits for the card: measuring

    static bool HasCard(); // else the processor does all of it

    static inline int draws = 0, triangles = 0; // since somebody set them to zero
};
