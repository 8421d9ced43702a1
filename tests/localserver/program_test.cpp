#include <fcntl.h>
#include <gmock/gmock.h>
#include <httplib.h>
#include <spawn.h>
#include <sys/wait.h>

#include <csignal>
#include <fstream>

#include "localserver/kept_file.h"
#include "localserver/signed.h"
#include "rig/disk.h"
#include "rig/rig.h"

// Tests the server as run.sh starts it: a separate program with the players in a data folder.

namespace {
class Program {
 public:
  explicit Program(const std::filesystem::path& home) {
    int input[2], output[2];
    if (pipe2(input, O_CLOEXEC) != 0 || pipe2(output, O_CLOEXEC) != 0) throw std::runtime_error("");
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, input[0], 0);
    posix_spawn_file_actions_adddup2(&actions, output[1], 1);
    posix_spawn_file_actions_adddup2(&actions, output[1], 2);
    const std::string path =
        std::filesystem::canonical("/proc/self/exe").replace_filename("dustvale-server");
    std::string name = path, folder = "XDG_DATA_HOME=" + home.string();
    char* const arguments[] = {name.data(), nullptr};
    char* const environment[] = {folder.data(), nullptr};
    posix_spawn(&id_, path.c_str(), &actions, nullptr, arguments, environment);
    posix_spawn_file_actions_destroy(&actions);
    close(input[0]);
    close(output[1]);
    input_ = input[1];
    output_ = fdopen(output[0], "r");
  }
  ~Program() {
    End();
    fclose(output_);
  }

  std::string Line() {
    char line[1000] = "";
    return fgets(line, sizeof line, output_) ? std::string(line, strcspn(line, "\n")) : "";
  }
  /// Ends the server by a signal, or by closing its input as run.sh does when it ends. Returns the
  /// exit status, or -1 after a signal.
  int End(int signal = 0) {
    if (id_ == 0) return 0;
    if (signal != 0) kill(id_, signal);
    close(input_);
    int status = 0;
    waitpid(std::exchange(id_, 0), &status, 0);
    return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
  }

 private:
  pid_t id_ = 0;
  int input_ = -1;
  FILE* output_ = nullptr;
};

struct ServerProgram : testing::Test {
  Rig rig;
  Folder folder;  // contains the data folder
  const std::filesystem::path data = folder.path / "dustvale";
  std::string address;
  Json master = Json::Object();
  int lastId = 0;

  Json Ask(const std::string& call, std::vector<std::pair<std::string, Json>> fields = {}) {
    Json request = Json::Object(std::move(fields));
    request.Add("cmdId", ++lastId);
    for (const auto& [name, value] : master.members()) request.Add(name, value);
    const httplib::Params form{{"data", Signed(request)}};
    const auto answer = httplib::Client(address).Post("/api/v1.0/" + call, form);
    return Json::Parse(answer ? answer->body : "")["data"]["responseList"].at(0);
  }
  int64_t LogIn() {
    master = Json::Object();
    const Json answer = Ask("user/do-account-authentication.json", {{"providerToken", "ann"}});
    master.Add("userId", answer["userId"]);
    master.Add("token", answer["token"]);
    return answer["userId"].As<int64_t>();
  }
  int Gold() { return Ask("config/get-game-data.json")["user"]["gold"].As<int>(); }
  void Buy(int locationId, int price) {
    Ask("user/buy-unlock.json", {{"locationId", locationId}, {"unlockPrice", price}});
  }
};
}  // namespace

TEST_F(ServerProgram, KeepsAnsweredChangesWhenItIsKilled) {
  int64_t userId = 0;
  {
    Program server(data.parent_path());
    address = server.Line();
    userId = LogIn();
    EXPECT_EQ(Gold(), 10);
    Buy(14, 5);
    server.End(SIGKILL);
  }
  Program server(data.parent_path());
  EXPECT_EQ(server.Line(), address) << "clients cache pictures by their address";
  EXPECT_EQ(LogIn(), userId);
  EXPECT_EQ(Gold(), 5);
  server.End(SIGKILL);

  // If the newest file is damaged, the one before it still has the player.
  std::filesystem::path newest = data / "server-a.txt";
  if (last_write_time(data / "server-b.txt") > last_write_time(newest))
    newest.replace_filename("server-b.txt");
  std::fstream(newest) << "gold";
  Program next(data.parent_path());
  EXPECT_THAT(next.Line(), testing::HasSubstr("is damaged"));
  address = next.Line();
  EXPECT_EQ(LogIn(), userId);
  EXPECT_EQ(Gold(), 5);
  EXPECT_EQ(next.End(), 0);
}

TEST_F(ServerProgram, RefusesASecondServerWithTheSamePlayers) {
  Program server(data.parent_path());
  EXPECT_THAT(server.Line(), testing::HasSubstr("http://"));
  Program second(data.parent_path());
  EXPECT_EQ(second.Line(), "Dustvale is open already.");
  EXPECT_EQ(second.End(), 1);
  server.End(SIGKILL);
  EXPECT_THAT(Program(data.parent_path()).Line(), testing::HasSubstr("http://"));
}

TEST_F(ServerProgram, TakesOverThePlayersOfEarlierVersions) {
  std::filesystem::create_directories(data);
  std::ofstream(data / "server.json") << R"({"lastUserId":1001,"lastGameId":4711,"players":{"ann":
    {"userId":1001,"user":{"gold":77},"gameStats":{"loginCount":3}}}})";
  Program server(data.parent_path());
  address = server.Line();
  EXPECT_EQ(LogIn(), 1001);
  EXPECT_EQ(Gold(), 77);
}

TEST(KeptFile, ReportsAsSavedOnlyWhatIsOnTheDisk) {
  Rig rig;
  Folder folder;
  KeptFile file;
  const Json small = Json::Object({{"gold", 1}});
  const Json large = Json::Object({{"gold", std::string(5000, '1')}});
  EXPECT_TRUE(file.Save(small));
  {
    const FullDisk full(1000);
    EXPECT_FALSE(file.Save(large));
    EXPECT_FALSE(file.Save(large));
    rig.ExpectErrors({"cannot write"});
  }
  EXPECT_EQ(KeptFile().Read().Print(), small.Print());
  EXPECT_TRUE(file.Save(large));
  EXPECT_EQ(KeptFile().Read().Print(), large.Print());
}
