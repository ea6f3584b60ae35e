#include <gtest/gtest.h>
#include <httplib.h>

#include "Files.h"
#include "LoopbackServer.h"
#include "ScratchFolder.h"

namespace {

class LoopbackServerTest : public testing::Test {
  protected:
    void Restart() {
        server.emplace(LoopbackServer::Setup{.folder = folder.Path(), .codes = "== 123456789 once\nrestore_party"});
    }
    void SetUp() override { Restart(); }

    Json Post(const std::string& request, const std::string& body, const httplib::Headers& headers = {}) {
        const auto result =
            httplib::Client(server->Address()).Post("/Client/" + request, headers, body, "application/json");
        return result->body.empty() ? Json() : Json::Parse(result->body, request);
    }
    Json Send(const std::string& request, const std::string& email, const std::string& password) {
        return Post(request, fmt::format(R"({{"TitleId":"t","Email":"{}","Password":"{}"}})", email, password));
    }
    int32_t Redeem(const httplib::Headers& headers = {}) {
        const auto result =
            httplib::Client(server->Address())
                .Put("/api/Function_Redeem", headers, R"({"voucherCode":"123456789"})", "application/json");
        return result && result->status == 200 ? Json::Parse(result->body, "reply")["result"].Int() : -1;
    }

    ScratchFolder folder;
    std::optional<LoopbackServer> server;
};

}  // namespace

TEST_F(LoopbackServerTest, AccountsOutliveARestartAndSessionsDoNot) {
    const std::string ticket =
        Send("RegisterPlayFabUser", "o'ada@a.example", "open sesame")["data"]["SessionTicket"].String();
    EXPECT_EQ(Post("GetAccountInfo", "{}", {{"X-Authorization", ticket}})["code"].Int(), 200);
    EXPECT_EQ(Post("GetUserData", "{}")["code"].Int(), 401);
    EXPECT_EQ(Send("LoginWithGameCenter", "", "")["error"].Text(), "GameCenterAuthenticationFailed");
    Restart();
    EXPECT_EQ(Post("GetAccountInfo", "{}", {{"X-Authorization", ticket}})["code"].Int(), 401);

    const struct {
        const char *request, *email, *password;
        int32_t errorCode;
    } cases[] = {{"LoginWithEmailAddress", "O'Ada@a.example", "open sesame", 0},
                 {"LoginWithEmailAddress", "o'ada@a.example", "open barley", 1142},
                 {"LoginWithEmailAddress", "bodo@a.example", "open sesame", 1001},
                 {"RegisterPlayFabUser", "", "open sesame", 1000},
                 {"RegisterPlayFabUser", "bodo@example", "open sesame", 1005},
                 {"RegisterPlayFabUser", "o'ada@a.example", "open sesame", 1006},
                 {"RegisterPlayFabUser", "bodo@a.example", "short", 1008},
                 {"SendAccountRecoveryEmail", "o'ada@a.example", "", 0}};
    for (const auto& each : cases)
        EXPECT_EQ(Send(each.request, each.email, each.password)["errorCode"].Int(), each.errorCode) << each.email;

    for (const auto& file : std::filesystem::directory_iterator(folder.Path())) {
        EXPECT_EQ(Files::Read(file.path())->find("sesame"), std::string::npos) << file;
        EXPECT_EQ(file.status().permissions(), std::filesystem::perms(0600)) << file;
    }
}

TEST_F(LoopbackServerTest, WebPagesAreRefusedAndAUsedCodeStaysUsed) {
    EXPECT_EQ(Redeem({{"Origin", "https://page.example"}}), -1);
    EXPECT_EQ(Redeem({{"Host", "page.example"}}), -1);
    EXPECT_EQ(Redeem(), 1);
    Restart();
    EXPECT_EQ(Redeem(), 4);
}
