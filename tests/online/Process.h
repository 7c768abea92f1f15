#pragma once
#include <csignal>
#include <fcntl.h>
#include <stdexcept>
#include <string>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>
#include <vector>

class Process // a child process whose output is captured
{
public:
    explicit Process(std::vector<std::string> words)
    {
        int ends[2];
        if (pipe2(ends, O_CLOEXEC) != 0) // otherwise processes started meanwhile would keep it open
            throw std::runtime_error("no pipe");
        id = fork();
        if (id == 0)
        {
            dup2(ends[1], STDOUT_FILENO);
            close(ends[0]), close(ends[1]);
            std::vector<char*> list;
            for (std::string& word : words)
                list.push_back(word.data());
            list.push_back(nullptr);
            execv(list[0], list.data());
            _exit(127);
        }
        close(ends[1]);
        reader = std::thread(
            [this, from = ends[0]]
            {
                char buffer[4096];
                for (ssize_t got; (got = read(from, buffer, sizeof buffer)) > 0;)
                    output.append(buffer, std::size_t(got));
                close(from);
            });
    }
    ~Process() { Wait(); }
    const std::string& Wait()
    {
        if (reader.joinable())
        {
            reader.join();
            waitpid(id, nullptr, 0);
        }
        return output;
    }
    void End() { kill(id, SIGTERM); }
    int Id() const { return id; }

private:
    pid_t id = 0;
    std::string output;
    std::thread reader;
};
