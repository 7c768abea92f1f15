#pragma once
// A window that nobody sees, with a real context: for tests and benchmarks that draw.

class OffscreenContext
{
public:
    OffscreenContext(int width, int height);
    ~OffscreenContext();
    explicit operator bool() const { return context != nullptr; }

private:
    void* window = nullptr;
    void* context = nullptr;
};
