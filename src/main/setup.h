#pragma once

#include <QString>

#include <functional>

// Makes an installation on the server that MainVar names. Each step leaves alone what exists already, so a
// run that was interrupted is simply repeated. The main and the rights module must exist.
class Setup {
public:
    explicit Setup(std::function<void(const QString &step)> tell) : tell(std::move(tell)) {}

    // The password is asked for only when there is no administrator yet.
    void createCommonDatabase(const std::function<QString()> &administratorPassword);
    // Those of the modules that exist. The server's functions take their words from there, and the library
    // doesn't store them by itself.
    void storeCodeTexts();
    // Where the server is and how to log in there, and the seed of the key of coded columns. Where columns
    // are coded already, a file without that seed is refused.
    void writeSettingsFile(const QString &path);
    // The firm's number; of the firm of that name when there is one. As for every new firm, a database that
    // bears its number but belongs to no firm is replaced.
    int addCompany(const QString &givenName);

private:
    std::function<void(const QString &step)> tell;
};
