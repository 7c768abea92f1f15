#include "engine/core/Layers.h"

#include <gtest/gtest.h>
#include <sstream>

// Collisions that all game modes rely on. A wrong pair would show up much later, for example as a car that falls
// through the road.
TEST(Layers, LayerTableDefinesWhichLayersCollide)
{
    const struct
    {
        const char* layer;
        const char* meets;
        const char* passes;
    } cases[] = {
        {"cars", "level ground ground2 walls cars pickups blasts obstacles puddles ball wrecks",
         "debris passing none hidden"},
        {"passing", "level ground ground2 walls pickups", "cars passing blasts puddles ball wrecks obstacles"},
        {"hidden", "level ground ground2 walls pickups", "cars passing blasts puddles ball wrecks obstacles"},
        {"ball", "level ground ground2 walls cars blasts", "ball passing hidden pickups debris"},
        {"debris", "level ground ground2 walls", "debris cars"},
        {"wrecks", "level ground ground2 walls cars pickups", "wrecks passing ball"},
        {"none", "", "level ground cars none"},
    };
    for (const auto& row : cases)
        for (const bool expected : {true, false})
        {
            std::istringstream names(expected ? row.meets : row.passes);
            for (std::string name; names >> name;)
            {
                ASSERT_GE(Layers::Number(name), 0) << name;
                EXPECT_EQ(Layers::Meet(Layers::Number(row.layer), Layers::Number(name)), expected)
                    << row.layer << " and " << name;
                EXPECT_EQ(Layers::Meet(Layers::Number(name), Layers::Number(row.layer)), expected)
                    << name << " and " << row.layer;
            }
        }
}

TEST(Layers, InvalidTablesAreRejectedEntirely)
{
    const LogSink silent = SetLogSink([](LogLevel, std::string_view) {});
    for (const char* wrong : {"0 level = 0\n3 cars = 4", "0 level = 0\n0 again = ", "40 far = ", "3 cars 0",
                              "0 level = zero", "3 cars = 0"})
        EXPECT_FALSE(Layers::Read(wrong, "wrong")) << wrong;
    SetLogSink(silent);
    EXPECT_EQ(Layers::Number("cars"), 13);
}
