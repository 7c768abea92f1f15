#include "Gl.h"
#include "engine/core/Log.h"
#include <cassert>
#include <GLES3/gl3.h>
#include <string>
#include <vector>

// --- shader programs

static GLuint Compile(GLenum kind, const char* name, std::string_view defines, std::string_view text)
{
    const std::string source = Join("#version 300 es\nprecision highp float;\nprecision highp int;\n"
                                    "precision highp sampler2D;\nprecision highp sampler3D;\n"
                                    "precision highp sampler2DShadow;\n",
                                    defines, text);
    const GLuint shader = glCreateShader(kind);
    const char* start = source.c_str();
    glShaderSource(shader, 1, &start, nullptr);
    glCompileShader(shader);
    GLint fine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
    if (!fine)
    {
        char why[1000] = "";
        glGetShaderInfoLog(shader, sizeof why, nullptr, why);
        LogError(kind == GL_VERTEX_SHADER ? "vertex shader " : "fragment shader ", name, ": ", why);
    }
    return shader;
}

GlProgram::GlProgram(const char* name, std::string_view corner, std::string_view pixel, std::string_view defines)
{
    const GLuint parts[] = {Compile(GL_VERTEX_SHADER, name, defines, corner),
                            Compile(GL_FRAGMENT_SHADER, name, defines, pixel)};
    id = glCreateProgram();
    for (const GLuint part : parts)
    {
        glAttachShader(id, part);
        glDeleteShader(part);
    }
    glLinkProgram(id);
    GLint fine = 0;
    glGetProgramiv(id, GL_LINK_STATUS, &fine);
    if (fine)
        return;
    char why[1000] = "";
    glGetProgramInfoLog(id, sizeof why, nullptr, why);
    LogError("shader program ", name, ": ", why);
    glDeleteProgram(id);
    id = 0;
}

static GLuint used; // current program; glUseProgram takes time even if it doesn't change

GlProgram::~GlProgram()
{
    if (!id)
        return;
    if (used == id)
        used = 0;
    glDeleteProgram(id);
}

void GlProgram::Use() const
{
    if (used != id)
        glUseProgram(used = id);
}
int GlProgram::Find(const char* uniform) const
{
    return id ? glGetUniformLocation(id, uniform) : -1;
}
void GlProgram::Set(int uniform, int value)
{
    glUniform1i(uniform, value);
}
void GlProgram::Set(int uniform, float value)
{
    glUniform1f(uniform, value);
}
void GlProgram::Set(int uniform, Vector2 value)
{
    glUniform2fv(uniform, 1, &value.x);
}
void GlProgram::Set(int uniform, Vector3 value)
{
    glUniform3fv(uniform, 1, &value.x);
}
void GlProgram::Set(int uniform, Vector4 value)
{
    glUniform4fv(uniform, 1, &value.x);
}
void GlProgram::Set(int uniform, std::span<const Matrix4> values)
{
    glUniformMatrix4fv(uniform, GLsizei(values.size()), GL_FALSE, &values[0][0].x);
}
void GlProgram::Set(int uniform, std::span<const Vector3> values)
{
    glUniform3fv(uniform, GLsizei(values.size()), &values[0].x);
}

// --- geometry

GlGeometry::GlGeometry(int cornerBytes, std::initializer_list<GlField> fields)
{
    constexpr GLenum types[] = {GL_FLOAT, GL_UNSIGNED_BYTE, GL_BYTE, GL_UNSIGNED_SHORT};
    glGenVertexArrays(1, &layout);
    glGenBuffers(1, &corners);
    glBindVertexArray(layout);
    glBindBuffer(GL_ARRAY_BUFFER, corners);
    GLuint place = 0;
    for (const GlField& field : fields)
    {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place++, field.count, types[int(field.type)], field.toOne, cornerBytes,
                              reinterpret_cast<const void*>(std::uintptr_t(field.offset)));
    }
}

GlGeometry::~GlGeometry()
{
    if (!layout)
        return;
    const GLuint buffers[] = {corners, indices};
    glDeleteBuffers(2, buffers); // ignores 0
    glDeleteVertexArrays(1, &layout);
}

void GlGeometry::Swap(GlGeometry& other) noexcept
{
    std::swap(layout, other.layout);
    std::swap(corners, other.corners);
    std::swap(indices, other.indices);
    std::swap(indexBytes, other.indexBytes);
}

void GlGeometry::SetVertices(const void* data, std::size_t bytes, bool often)
{
    glBindBuffer(GL_ARRAY_BUFFER, corners);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(bytes), data, often ? GL_STREAM_DRAW : GL_STATIC_DRAW);
}

void GlGeometry::SetIndices(std::span<const std::uint16_t> values, bool often)
{
    SetIndexData(values.data(), values.size_bytes(), 2, often);
}

void GlGeometry::SetIndices(std::span<const std::uint32_t> values, bool often)
{
    SetIndexData(values.data(), values.size_bytes(), 4, often);
}

void GlGeometry::SetIndexData(const void* data, std::size_t bytes, int size, bool often)
{
    glBindVertexArray(layout); // the vertex array stores which index buffer to use
    if (!indices)
        glGenBuffers(1, &indices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(bytes), data, often ? GL_STREAM_DRAW : GL_STATIC_DRAW);
    indexBytes = size;
}

void GlGeometry::Draw(std::size_t first, std::size_t count) const
{
    if (!count)
        return;
    glBindVertexArray(layout);
    if (indexBytes)
        glDrawElements(GL_TRIANGLES, GLsizei(count), indexBytes == 2 ? GL_UNSIGNED_SHORT : GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(first * std::size_t(indexBytes)));
    else
        glDrawArrays(GL_TRIANGLES, GLint(first), GLsizei(count));
    Gl::draws++;
    Gl::triangles += int(count / 3);
}

GlGeometry GlGeometry::WholeView()
{
    constexpr Vector2 corners[] = {{-1, -1}, {-1, 3}, {3, -1}};
    GlGeometry triangle(sizeof(Vector2), {{GlType::Float, 2, 0}});
    triangle.SetVertices(corners, sizeof corners);
    return triangle;
}

// --- textures

struct TexelForm
{
    GLenum stored, order, type;
};
static constexpr TexelForm texelForms[] = {{GL_R8, GL_RED, GL_UNSIGNED_BYTE},
                                           {GL_RG8, GL_RG, GL_UNSIGNED_BYTE},
                                           {GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE},
                                           {GL_RGB8, GL_RGB, GL_UNSIGNED_BYTE},
                                           {GL_DEPTH_COMPONENT24, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT}};

static GLenum Kind(const GlTextureForm& form)
{
    return form.depth ? GL_TEXTURE_3D : GL_TEXTURE_2D;
}

GlTexture::GlTexture(const GlTextureForm& wanted, const void* texels) : form(wanted)
{
    const TexelForm& texel = texelForms[int(form.format)];
    const GLenum kind = Kind(form);
    int levels = 1; // with a single level, glGenerateMipmap would do nothing, without an error
    if (form.mipmaps)
        while (std::max(form.width, form.height) >> levels)
            levels++;

    glGenTextures(1, &id);
    glBindTexture(kind, id);
    if (form.depth)
        glTexStorage3D(kind, levels, texel.stored, form.width, form.height, form.depth);
    else
        glTexStorage2D(kind, levels, texel.stored, form.width, form.height);

    const GLint edge = form.repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE, near = form.smooth ? GL_LINEAR : GL_NEAREST;
    glTexParameteri(kind, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(kind, GL_TEXTURE_WRAP_T, edge);
    glTexParameteri(kind, GL_TEXTURE_WRAP_R, edge);
    glTexParameteri(kind, GL_TEXTURE_MAG_FILTER, near);
    glTexParameteri(kind, GL_TEXTURE_MIN_FILTER, form.mipmaps ? GL_LINEAR_MIPMAP_LINEAR : near);

    if (form.format == GlFormat::Depth)
        glTexParameteri(kind, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    if (!texels)
        return;
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (form.depth)
        glTexSubImage3D(kind, 0, 0, 0, 0, form.width, form.height, form.depth, texel.order, texel.type, texels);
    else
        glTexSubImage2D(kind, 0, 0, 0, form.width, form.height, texel.order, texel.type, texels);
}

GlTexture::~GlTexture()
{
    if (id)
        glDeleteTextures(1, &id);
}

void GlTexture::Swap(GlTexture& other) noexcept
{
    std::swap(id, other.id);
    std::swap(form, other.form);
}

void GlTexture::Fill(int x, int y, int width, int height, const void* texels)
{
    assert(!form.depth);
    const TexelForm& texel = texelForms[int(form.format)];
    glBindTexture(GL_TEXTURE_2D, id);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, texel.order, texel.type, texels);
}

void GlTexture::MakeMipmaps()
{
    glBindTexture(Kind(form), id);
    glGenerateMipmap(Kind(form));
}

void GlTexture::Bind(int unit) const
{
    glActiveTexture(GL_TEXTURE0 + GLenum(unit));
    glBindTexture(Kind(form), id);
    glActiveTexture(GL_TEXTURE0);
}

// --- targets

GlTarget::GlTarget(const GlTexture& texture, bool withDepth) : width(texture.form.width), height(texture.form.height)
{
    glGenFramebuffers(1, &id);
    glBindFramebuffer(GL_FRAMEBUFFER, id);
    const bool isDepth = texture.form.format == GlFormat::Depth;
    glFramebufferTexture2D(GL_FRAMEBUFFER, isDepth ? GL_DEPTH_ATTACHMENT : GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D,
                           texture.id, 0);
    if (!withDepth)
        return;
    glGenRenderbuffers(1, &depth);
    glBindRenderbuffer(GL_RENDERBUFFER, depth);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth);
}

GlTarget::GlTarget(int pixelsWide, int pixelsHigh, int samples) : width(pixelsWide), height(pixelsHigh)
{
    glGenFramebuffers(1, &id);
    glBindFramebuffer(GL_FRAMEBUFFER, id);
    glGenRenderbuffers(1, &color);
    glBindRenderbuffer(GL_RENDERBUFFER, color);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, color);
    glGenRenderbuffers(1, &depth);
    glBindRenderbuffer(GL_RENDERBUFFER, depth);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_DEPTH24_STENCIL8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth);
}

GlTarget::~GlTarget()
{
    if (!id)
        return;
    const GLuint buffers[] = {color, depth};
    glDeleteRenderbuffers(2, buffers);
    glDeleteFramebuffers(1, &id);
}

void GlTarget::Swap(GlTarget& other) noexcept
{
    std::swap(id, other.id);
    std::swap(color, other.color);
    std::swap(depth, other.depth);
    std::swap(width, other.width);
    std::swap(height, other.height);
}

void GlTarget::Bind() const
{
    glBindFramebuffer(GL_FRAMEBUFFER, id);
}
void GlTarget::BindWindow()
{
    glBindFramebuffer(GL_FRAMEBUFFER, window);
}

static void CopyPixels(GLuint source, GLuint target, const Rect& from, const Rect& into)
{
    glDisable(GL_SCISSOR_TEST); // it would also clip the copy
    glBindFramebuffer(GL_READ_FRAMEBUFFER, source);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target);
    const bool same = from.width == into.width && from.height == into.height;
    glBlitFramebuffer(GLint(from.x), GLint(from.y), GLint(from.Right()), GLint(from.Top()), GLint(into.x),
                      GLint(into.y), GLint(into.Right()), GLint(into.Top()), GL_COLOR_BUFFER_BIT,
                      same ? GL_NEAREST : GL_LINEAR);
    glBindFramebuffer(GL_FRAMEBUFFER, target);
}

void GlTarget::CopyTo(const GlTarget* to, const Rect& from, const Rect& into) const
{
    CopyPixels(id, to ? to->id : window, from, into);
}

void GlTarget::CopyWindow(const GlTarget& to, const Rect& from, const Rect& into)
{
    CopyPixels(window, to.id, from, into);
}

void GlTarget::ShowInWindow(int windowWidth, int windowHeight) const
{
    window = 0;
    CopyTo(nullptr, {0, 0, float(width), float(height)}, {0, 0, float(windowWidth), float(windowHeight)});
}

// --- switches

static void Switch(GLenum what, bool on)
{
    on ? glEnable(what) : glDisable(what);
}

void Gl::SetBlend(GlBlend blend)
{
    Switch(GL_BLEND, blend != GlBlend::Off);
    glBlendEquation(blend == GlBlend::Highest ? GL_MAX : GL_FUNC_ADD);
    if (blend == GlBlend::Multiply)
        glBlendFunc(GL_DST_COLOR, GL_ZERO);
    else
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

void Gl::SetDepth(bool test, bool write)
{
    Switch(GL_DEPTH_TEST, test || write); // depth is only written while the test is on
    glDepthFunc(test ? GL_LEQUAL : GL_ALWAYS);
    glDepthMask(write);
}

void Gl::SetFaces(bool frontOnly, bool mirrored)
{
    Switch(GL_CULL_FACE, frontOnly);
    glFrontFace(mirrored ? GL_CCW : GL_CW);
}

void Gl::SetColorWriting(bool on)
{
    glColorMask(on, on, on, on);
}

void Gl::SetStencilOnce(bool on)
{
    Switch(GL_STENCIL_TEST, on);
    glStencilFunc(GL_EQUAL, 0, 0xFF);
    glStencilOp(GL_KEEP, GL_KEEP, GL_INCR);
}

void Gl::SetDepthOffset(float slope, float units)
{
    Switch(GL_POLYGON_OFFSET_FILL, slope != 0 || units != 0);
    glPolygonOffset(slope, units);
}

void Gl::SetViewport(const Rect& pixels)
{
    glViewport(GLint(pixels.x), GLint(pixels.y), GLsizei(pixels.width), GLsizei(pixels.height));
}

void Gl::SetScissor(const Rect& pixels)
{
    glEnable(GL_SCISSOR_TEST);
    glScissor(GLint(pixels.x), GLint(pixels.y), GLsizei(pixels.width), GLsizei(pixels.height));
}

void Gl::NoScissor()
{
    glDisable(GL_SCISSOR_TEST);
}

void Gl::Clear(const Color* color, bool depthAndStencil)
{
    GLbitfield what = 0;
    if (color)
    {
        glClearColor(color->r, color->g, color->b, color->a);
        what |= GL_COLOR_BUFFER_BIT;
    }
    if (depthAndStencil)
    {
        glDepthMask(true);
        glStencilMask(0xFF);
        what |= GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT;
    }
    glClear(what);
}

void Gl::ReadPixels(int x, int y, int width, int height, std::uint8_t* rgba)
{
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, rgba);
}

bool Gl::HasCard()
{
    const std::string_view renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    return renderer.find("llvmpipe") == renderer.npos && renderer.find("softpipe") == renderer.npos;
}

void Gl::Finish()
{
    glFinish();
}
