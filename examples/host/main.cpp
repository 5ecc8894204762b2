// A day's work with the library: an administrator fills a new installation, pays an employee and gives a clerk
// her rights, then the clerk works under them.
//
//   host [FOLDER]   the databases are made in the new FOLDER and stay; without one they are temporary
//
// ADMIN's password is taken from DADEVE_ADMIN_PASSWORD, else made up for this run.

#include "register.h"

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
        std::cout << "    with a wrong password: " << lastError() << '\n';
    const int32_t number = LoginUser(utf16(user).c_str(), utf16(password).c_str());
    require(number != 0 && ConnectDaneX(firm));
    std::cout << "    with the right one: user " << number << " works in firm " << firm << '\n';
}

void printEmployees(const Register &employees) {
    require(TableOrder(employees.handle, u"Nazwisko"));
    employees.print({u"Nazwisko", u"Imie", u"Identyfikator"});
}

// Gives the number of the workshop.
int enterStaff() {
    step("Two departments go into DZIAŁY and four employees into PRACOWNICY");
    const Register departments(u"DZIAŁY");
    const int workshop = departments.add({{u"Nazwa", u"Warsztat"}});
    const int office = departments.add({{u"Nazwa", u"Biuro"}});
    const Register employees(u"PRACOWNICY"), employments(u"AKTUALNE ZATRUDNIENIE");
    const auto hire = [&](const char16_t *name, const char16_t *surname, const char16_t *mark,
                          int department) {
        employees.add({{u"Imie", name}, {u"Nazwisko", surname}, {u"Identyfikator", mark}});
        employments.change({{u"X_IDzial", department}}); // his first one; his own row repeats its place
    };
    hire(u"Jan", u"Żak", u"W-01", workshop);
    hire(u"Anna", u"Łucka", u"B-01", office);
    hire(u"Piotr", u"Nowak", u"W-02", workshop);
    hire(u"Maria", u"Lis", u"B-02", office);
    printEmployees(employees);

    step("Only those with [Identyfikator] LIKE 'B%'");
    printEmployees(Register(u"PRACOWNICY", u"[Identyfikator] LIKE 'B%'"));

    step("Counted by a T-SQL query of the host's own");
    const Register counts(OpenQuery(u"SELECT D.Nazwa, COUNT(*) AS Osoby FROM PRACOWNK P "
                                    u"JOIN Dzial D ON D.X_I=P.X_IDzial GROUP BY D.Nazwa ORDER BY D.Nazwa",
                                    false));
    counts.print({u"Nazwa", u"Osoby"});
    QueryClose(counts.handle);
    return workshop;
}

// Gives the numbers of the components that a list is to pay.
std::vector<int> agreeOnPay() {
    step("Anna has a contract for 5,000.00 a month, and gets a tenth of it as a bonus");
    const Register components(u"SKŁADNIKI"), employees(u"PRACOWNICY"), contracts(u"UMOWY O PRACĘ");
    constexpr int basicPay = 1, oneOffPayment = 41, fromContract = 1;
    const int pay = components.add(
        {{u"Nazwa", u"Zasadnicza"}, {u"Kod_RSK", basicPay}, {u"Kod_POB", fromContract}});
    const std::u16string tenthOfPay = utf16("[" + std::to_string(pay) + "]/10"); // formulas use numbers
    const int bonus =
        components.add({{u"Nazwa", u"Premia"}, {u"Kod_RSK", oneOffPayment}, {u"Definicja", tenthOfPay}});
    employees.goTo(u"Identyfikator", u"B-01");
    constexpr int contract = 0;
    require(UmPracaBeforeInsert(contract));
    contracts.add({{u"Data_zawarcia_umowy", u"01-01-2024"}, {u"X_01Zadany", u"5000"}});
    return {pay, bonus};
}

void payMarch(const std::vector<int> &components) {
    step("A pay list that is paid on 10 April is for March");
    Register(u"REJESTRY LIST PŁAC").add({{u"Nazwa", u"Płace"}});
    Bytes columns(200); // the slots of the components, in the order of the columns
    columns[0] = 1, columns[1] = 2;
    Register(u"DEFINICJE LIST PŁAC")
        .add({{u"Nazwa", u"Wynagrodzenia"},
              {u"X_ISkl01", components[0]},
              {u"X_ISkl02", components[1]},
              {u"X_Indeks", columns}});
    const Register lists(u"LISTY PŁAC"), positions(u"POZYCJE LISTY"),
        employments(u"AKTUALNE ZATRUDNIENIA (WSZYSTKIE)");
    lists.add({{u"Data_wyplaty", u"10-04-2024"}});
    lists.print({u"Numer", u"Od", u"Do"});

    step("Anna goes on it and is computed");
    PreparePozList(0);
    employments.goTo(u"Nazwisko", u"Łucka");
    require(WstawPracownikaNaListe(false));
    PrzeliczPozListy(GetTableFieldAsInteger(positions.handle, u"X_I"));
    PreparePozList(1);
    enum { count = 0, name = 102, computed = 107 };
    for (int column = 1; column <= GetPozList(count, 0, nullptr); ++column) {
        dadeve_char text[51];
        GetPozList(name, column, text);
        std::cout << "    " << utf8(text) << ": " << GetPozList(computed, column, nullptr) << '\n';
    }
}

void addClerk(int workshop, const std::string &password) {
    step("The new user EWA may see only the workshop's employees, and delete none");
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
    users.print({u"Nazwa", u"Grupa"});
}

void workAsClerk() {
    step("She opens PRACOWNICY");
    const Register employees(u"PRACOWNICY");
    printEmployees(employees);

    step("She corrects a name, and tries to delete the row");
    employees.goTo(u"Identyfikator", u"W-02");
    employees.change({{u"Nazwisko", u"Nowacki"}});
    if (TableRecordCount(employees.handle) != 2 || TableCanDelete(employees.handle))
        throw std::runtime_error("her rights do not hold");
    std::cout << "    refused: " << lastError() << '\n';
    printEmployees(employees);
}

void work(const fs::path &folder, const std::string &administratorsPassword) {
    const std::string clerksPassword = newPassword();
    setUp(folder, administratorsPassword);
    require(ConnectBin(folder.u16string().c_str()));

    logIn("ADMIN", administratorsPassword);
    const int workshop = enterStaff();
    payMarch(agreeOnPay());
    addClerk(workshop, clerksPassword);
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
    if (!keep)
        fs::remove_all(folder);
    return status;
}
