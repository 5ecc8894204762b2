// A payroll month with the library: an administrator sets a small firm up, hires six people and pays them,
// and gives a clerk her rights.
//
//   host [FOLDER]   the databases are made in the new FOLDER and stay; without one they are temporary
//
// ADMIN's password is taken from DADEVE_ADMIN_PASSWORD, else made up for this run.

#include "pay_list.h"
#include "register.h"
#include "staff.h"

#include <filesystem>
#include <iostream>
#include <random>
#include <vector>

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

constexpr int32_t firm = 1;

void step(const std::string &title) { std::cout << '\n' << title << std::endl; }

// Strong enough for the library's rule, and new in every run.
std::string newPassword() {
    return "Demo#" + std::to_string(std::random_device()() % 90'000'000 + 10'000'000);
}

void runSetup(std::vector<std::string> words, const fs::path &folder) {
    const fs::path program = fs::read_symlink("/proc/self/exe").replace_filename("dadeve-setup");
    words.insert(words.begin(), program);
    words.insert(words.end(), {"--server", folder, "--database", "Demo"});
    std::vector<char *> arguments;
    for (std::string &word : words)
        arguments.push_back(word.data());
    arguments.push_back(nullptr);

    // It tells its steps on the error output; the other one has only the new firm's number.
    posix_spawn_file_actions_t quiet;
    posix_spawn_file_actions_init(&quiet);
    posix_spawn_file_actions_addopen(&quiet, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
    pid_t child = 0;
    const bool started =
        posix_spawn(&child, program.c_str(), &quiet, nullptr, arguments.data(), environ) == 0;
    posix_spawn_file_actions_destroy(&quiet);
    if (int status = -1; !started || waitpid(child, &status, 0) != child || status != 0)
        throw std::runtime_error(program.string() + " failed");
}

void setUp(const fs::path &folder, const std::string &password) {
    step("dadeve-setup makes the databases in " + folder.string());
    setenv("DADEVE_ADMIN_PASSWORD", password.c_str(), true);
    runSetup({"create"}, folder);
    runSetup({"company", "--name", "Stolarnia Dąb"}, folder);
}

void logIn(const std::string &user, const std::string &password) {
    step(user + " logs in");
    if (!LoginUser(utf16(user).c_str(), u"a guess"))
        std::cout << "    a guess: " << lastError() << '\n';
    require(LoginUser(utf16(user).c_str(), utf16(password).c_str()) && ConnectDaneX(firm));
}

// She may see only the workshop's people, and delete none.
void addClerk(const std::string &password) {
    step("The new user EWA is to see only the workshop, where Tomasz works");
    const int workshop = Register(u"DZIAŁY").add({{u"Nazwa", u"Warsztat"}});
    Register(u"PRACOWNICY").goTo(u"Nazwisko", u"Zając");
    Register(u"AKTUALNE ZATRUDNIENIE").change({{u"X_IDzial", workshop}});

    const int group = Register(u"GRUPY PRAW DOSTĘPU").add({{u"NAZWA", u"Kadry warsztatu"}});
    const Register rights(u"PRAWA DOSTĘPU"); // of the current group, a row for each table
    rights.goTo(u"TABLENAME", u"PRACOWNICY");
    constexpr int filteredRows = 1, no = 0;
    rights.change(
        {{u"F", filteredRows}, {u"FILTR", utf16("[X_IDzial]=" + std::to_string(workshop))}, {u"F8", no}});

    const Register users(u"UŻYTKOWNICY");
    require(TableInsert(users.handle) && SetTableFieldAsString(users.handle, u"Nazwa", u"EWA") &&
            SetTableFieldAsInteger(users.handle, u"X_IRights", group) &&
            SetTableFieldAsCodedString(users.handle, u"Haslo", utf16(password).c_str()) &&
            TablePost(users.handle));
}

void workAsClerk() {
    const Register employees(u"PRACOWNICY");
    employees.print({u"Imie", u"Nazwisko"});
    if (TableRecordCount(employees.handle) != 1 || TableCanDelete(employees.handle))
        throw std::runtime_error("her rights do not hold");
    std::cout << "    and can't delete him: " << lastError() << '\n';
}

// About the current rows.
void print(int document, const fs::path &file) {
    char16_t page[4096];
    require(PreviewMakieta(document, u"", u"", page));
    fs::copy_file(page, file); // the library's own page vanishes with the session
    std::cout << "    " << file.string() << '\n';
}

void printPapers(const fs::path &folder) {
    constexpr int employmentContract = 1, payslip = 33;
    require(CreateMakiety());
    print(payslip, folder / "payslip.htm");
    Register(u"PRACOWNICY").goTo(u"Nazwisko", u"Nowak");
    print(employmentContract, folder / "contract.htm");
}

void work(const fs::path &folder, const std::string &administratorsPassword) {
    const std::string clerksPassword = newPassword();
    setUp(folder, administratorsPassword);
    require(ConnectBin(folder.u16string().c_str()));

    logIn("ADMIN", administratorsPassword);
    step("Six people are hired and paid for October 2025");
    Register(u"FIRMY").change({{u"RemExpl", true}, // explanations are kept
                               {u"NazwaPelna", u"Stolarnia Dąb Sp. z o.o."},
                               {u"Miejscowosc", u"Poznań"},
                               {u"Ulica", u"Leśna"},
                               {u"Nr_domu", u"7"},
                               {u"Imie_os_reprez", u"Jan"},
                               {u"Nazwisko_os_reprez", u"Dąb"}});
    const PayComponents components = agreeOnPay();
    hireStaff();
    payOctober(components);

    step("How Maria's pay came about");
    explainPayOf(u"Wójcik");

    step("Her payslip and Anna's contract are printed, for a browser");
    printPapers(folder);

    addClerk(clerksPassword);
    require(LogoffUser(nullptr));
    logIn("EWA", clerksPassword);
    workAsClerk();
}

} // namespace

int main(int count, char **arguments) {
    const bool keep = count > 1;
    const fs::path folder =
        keep ? fs::absolute(arguments[1])
             : fs::temp_directory_path() / ("dadeve-demo-" + std::to_string(std::random_device()()));
    if (std::error_code error; !fs::create_directory(folder, error)) {
        std::cerr << "host: " << folder << " can't be made as a new folder\n";
        return 2;
    }
    const char *given = getenv("DADEVE_ADMIN_PASSWORD");
    int status = 0;
    try {
        work(folder, given ? given : newPassword());
    } catch (const std::exception &failure) {
        std::cerr << "host: " << failure.what() << '\n';
        status = 1;
    }
    ApiFinalize();
    if (!keep) {
        fs::remove_all(folder);
        step("The databases and the papers are gone. To keep them, name a new folder.");
    }
    return status;
}
