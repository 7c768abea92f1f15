#pragma once
#include "framework/timing/TimingCoroutine.h"

#include <map>
#include <memory>
#include <optional>
#include <string>

namespace Vek::Client
{
// An HTTP request on a worker thread. Plain HTTP is only allowed for this machine and for the server that the player
// has entered. All others need https and a valid certificate. Destroying the request cancels it.
class HttpRequest
{
public:
    static void AllowPlainHttpFor(const std::string& url);
    using Form = std::map<std::string, std::string>;
    explicit HttpRequest(const std::string& url, const std::optional<Form>& form = {}); // POST if there is a form
    ~HttpRequest();
    HttpRequest(const HttpRequest&) = delete;
    HttpRequest& operator=(const HttpRequest&) = delete;
    bool IsDone() const;
    // The body of the reply, even if the status is an error. Null before the request is done, if there was no reply, or
    // if the reply is an error without a body.
    const std::optional<std::string>& Text() const;
    bool IsGood() const;              // the reply has a success status
    const std::string& Error() const; // what went wrong, once the request is done

private:
    struct Exchange;
    std::shared_ptr<Exchange> _exchange;
};

class YieldWaitForWWW : public IYieldInstruction
{
public:
    explicit YieldWaitForWWW(const HttpRequest& request) : _request(request) {}
    bool IsFinished() const override { return _request.IsDone(); }

private:
    const HttpRequest& _request;
};
}
