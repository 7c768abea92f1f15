#pragma once
#include "framework/timing/TimingCoroutine.h"

#include <map>
#include <memory>
#include <optional>
#include <string>

namespace Vek::Client
{
// One request over HTTP, in the background. Beyond this machine only https is taken, and the server must prove itself:
// but for the one that the player has named. Destroying it gives it up at once.
class HttpRequest
{
public:
    static void TakePlainFrom(const std::string& url); // the server that the player has named: a friend's
    using Form = std::map<std::string, std::string>;   // name and value of its fields
    explicit HttpRequest(const std::string& url, const std::optional<Form>& form = {}); // with a form it is posted
    ~HttpRequest();
    HttpRequest(const HttpRequest&) = delete;
    HttpRequest& operator=(const HttpRequest&) = delete;
    bool IsDone() const;
    // Once it is done: the reply, also one that tells an error. None when there was no reply.
    const std::optional<std::string>& Text() const;
    bool IsGood() const;              // the reply is what was asked for
    const std::string& Error() const; // once it is done: what went wrong

private:
    struct Exchange;
    std::shared_ptr<Exchange> _exchange;
};

class YieldWaitForWWW : public IYieldInstruction // until the request is done
{
public:
    explicit YieldWaitForWWW(const HttpRequest& request) : _request(request) {}
    bool IsFinished() const override { return _request.IsDone(); }

private:
    const HttpRequest& _request;
};
}
