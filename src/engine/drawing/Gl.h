#pragma once
// Thin layer over OpenGL ES 3.0, which is only used in Gl.cpp. Everything here needs the main thread and a current
// context. A run without a context draws nothing and creates none of these objects.
#include "engine/maths/Maths.h"
#include <cstdint>
#include <initializer_list>
#include <span>
#include <string_view>

// A vertex shader (`corner`) and a fragment shader (`pixel`). Errors are logged with the name, and nothing is drawn.
class GlProgram
{
public:
    GlProgram() = default;
    // `defines` is prepended to both shaders: "#define DISSOLVE\n". Version and precision lines are added.
    GlProgram(const char* name, std::string_view corner, std::string_view pixel, std::string_view defines = {});
    ~GlProgram();
    GlProgram(GlProgram&& other) noexcept { std::swap(id, other.id); }
    GlProgram& operator=(GlProgram&& other) noexcept { return std::swap(id, other.id), *this; }

    explicit operator bool() const { return id != 0; }
    void Use() const;
    int Find(const char* uniform) const; // slow: call it once after creation; -1 if unused, which Set ignores

    // The program must be in use. Uniforms that change between draws belong in the vertex shader: with software
    // rendering, changing one in the fragment shader is slow.
    static void Set(int uniform, int value); // also for texture units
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
    Short
};

struct GlField // vertex attribute; its index in the list is its `layout(location)`
{
    GlType type;
    int count;          // 1 to 4
    int offset;         // bytes from the start of the vertex
    bool toOne = false; // normalized: integers arrive as 0 to 1, or -1 to 1
};

// Vertices with optional indices.
class GlGeometry
{
public:
    GlGeometry() = default;
    GlGeometry(int cornerBytes, std::initializer_list<GlField> fields);
    ~GlGeometry();
    GlGeometry(GlGeometry&& other) noexcept { Swap(other); }
    GlGeometry& operator=(GlGeometry&& other) noexcept { return Swap(other), *this; }

    explicit operator bool() const { return layout != 0; }
    // `often`: replaced in every frame. The size may change.
    void SetVertices(const void* data, std::size_t bytes, bool often = false);
    void SetIndices(std::span<const std::uint16_t> indices, bool often = false);
    void SetIndices(std::span<const std::uint32_t> indices, bool often = false);
    void Draw(std::size_t first, std::size_t count) const; // in indices, or in vertices if there are no indices

    // Returns a triangle of three Vector2 that covers the whole viewport, which reaches from -1 to 1.
    static GlGeometry WholeView();

private:
    void Swap(GlGeometry& other) noexcept;
    void SetIndexData(const void* data, std::size_t bytes, int size, bool often);
    unsigned layout = 0, corners = 0, indices = 0;
    int indexBytes = 0;
};

enum class GlFormat
{
    Grey,   // 1 byte, read as red
    Pair,   // 2 bytes, read as red and green
    Color,  // 4 bytes
    Opaque, // 3 bytes: without alpha
    Depth   // for shadow samplers
};

struct GlTextureForm
{
    int width = 0, height = 0;
    GlFormat format = GlFormat::Color;
    int depth = 0;        // above 0: 3D texture with this many layers
    bool smooth = true;   // linear filtering
    bool mipmaps = false; // for textures that are drawn smaller than they are; call MakeMipmaps after each change
    bool repeat = false;
};

class GlTexture
{
public:
    GlTexture() = default;
    explicit GlTexture(const GlTextureForm& form, const void* texels = nullptr); // the first row is at v = 0
    ~GlTexture();
    GlTexture(GlTexture&& other) noexcept { Swap(other); }
    GlTexture& operator=(GlTexture&& other) noexcept { return Swap(other), *this; }

    explicit operator bool() const { return id != 0; }
    const GlTextureForm& Form() const { return form; }
    void Fill(int x, int y, int width, int height, const void* texels); // replaces a part
    void MakeMipmaps();
    void Bind(int unit) const;

private:
    friend class GlTarget;
    void Swap(GlTexture& other) noexcept;
    unsigned id = 0;
    GlTextureForm form;
};

// Render target other than the window.
class GlTarget
{
public:
    GlTarget() = default;
    // Draws into a texture, which must outlive the target. `withDepth` adds a depth and stencil buffer.
    explicit GlTarget(const GlTexture& texture, bool withDepth = false);
    // Includes depth and stencil. `samples`: above 0, the target is multisampled, and `CopyTo` resolves it.
    GlTarget(int width, int height, int samples);
    ~GlTarget();
    GlTarget(GlTarget&& other) noexcept { Swap(other); }
    GlTarget& operator=(GlTarget&& other) noexcept { return Swap(other), *this; }

    explicit operator bool() const { return id != 0; }
    int Width() const { return width; }
    int Height() const { return height; }
    void Bind() const;
    static void BindWindow();
    // Redirects everything that is drawn into the window to this target, until `ShowInWindow`. An empty target restores
    // the window.
    void ReplaceWindow() const { window = id; }
    void ShowInWindow(int windowWidth, int windowHeight) const; // stretched to fit
    // Copies colors only. It can scale the image, or resolve a multisampled target if both rectangles are equal. `to`
    // null: the window.
    void CopyTo(const GlTarget* to, const Rect& from, const Rect& into) const;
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
    Over,    // premultiplied alpha: 1 covers, 0 adds light
    Highest, // keeps the maximum of each channel
    Multiply // darkens what is there, each channel separately
};

// Render states. They persist, so set all that you rely on.
struct Gl
{
    static void SetBlend(GlBlend blend);
    static void SetDepth(bool test, bool write);
    static void SetFaces(bool frontOnly, bool mirrored = false); // front faces are clockwise, unless mirrored
    static void SetColorWriting(bool on);
    static void SetStencilOnce(bool on); // draws each pixel only once, until the stencil is cleared
    static void SetDepthOffset(float slope, float units);
    static void SetViewport(const Rect& pixels); // from the lower left corner
    static void SetScissor(const Rect& pixels);
    static void NoScissor();
    static void Clear(const Color* color, bool depthAndStencil); // limited by the scissor; turns on depth writing
    static void ReadPixels(int x, int y, int width, int height, std::uint8_t* rgba); // rows from bottom to top
    static void Finish(); // waits for the graphics card, for measurements

    static bool HasCard(); // false: software rendering

    static inline int draws = 0, triangles = 0; // statistics, reset by the code that reads them
};
