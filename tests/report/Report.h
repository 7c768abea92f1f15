#pragma once
// A table for balancing the game: ./test report NAME
//   REPORT(cars, "speed and handling of each car") { std::printf(...); }
#include <string_view>
#include <vector>

struct Report
{
    std::string_view name, about;
    void (*print)();
    static std::vector<Report>& All()
    {
        static std::vector<Report> all;
        return all;
    }
    static bool Add(Report report)
    {
        All().push_back(report);
        return true;
    }
};

// Discards the standard output during its lifetime.
class Silence
{
public:
    Silence();
    ~Silence();
    Silence(const Silence&) = delete;

private:
    int screen;
};

#define REPORT(name, about)                                                                                            \
    static void Print##name();                                                                                         \
    static const bool isAdded##name = Report::Add({#name, about, Print##name});                                        \
    static void Print##name()
