/*
 * Prepares databases with the program dadeve-setup and gives each test a copy of its own.
 * setUpInstallation() makes the common database and one firm through runSetup(). The default
 * constructor obtains a prepared folder once per program and passes it to the other constructor,
 * which copies the files.
 */
#include "support/installation.h"

#include "platform/system/exception.h"
#include "platform/system/machine.h"
#include "platform/system/settings_file.h"

#include <QDir>
#include <QProcess>

using namespace Qt::StringLiterals;

namespace {

// CTest makes one for all programs; a program that is started alone makes its own.
QString preparedFolder() {
    if (const QString shared = qEnvironmentVariable("DADEVE_TEST_INSTALLATION"); !shared.isEmpty())
        return shared;
    // Static, because later installations still copy from this folder.
    static const TemporaryServer own;
    setUpInstallation(own.folder());
    return own.folder();
}

} // namespace

SetupRun runSetup(const QStringList &arguments, QStringView administratorPassword) {
    QProcessEnvironment environment = QProcessEnvironment::systemEnvironment();
    // Removed first, so that an inherited password cannot take the place of an empty one.
    environment.remove(u"DADEVE_ADMIN_PASSWORD"_s);
    if (!administratorPassword.isEmpty())
        environment.insert(u"DADEVE_ADMIN_PASSWORD"_s, administratorPassword.toString());
    QProcess setup;
    setup.setProcessEnvironment(environment);
    setup.start(QFileInfo(programFile()).dir().filePath(u"dadeve-setup"_s), arguments);
    // Waits without a time limit. Only a setup that could not be run throws here; its own failures
    // are left to the exit code.
    if (!setup.waitForFinished(-1))
        throw Exception(u"dadeve-setup: "_s + setup.errorString());
    // A crash gives -1, so a comparison with 0 notices it too.
    return {.exitCode = setup.exitStatus() == QProcess::NormalExit ? setup.exitCode() : -1,
            .output = QString::fromUtf8(setup.readAllStandardOutput()),
            .errors = QString::fromUtf8(setup.readAllStandardError())};
}

void setUpInstallation(const QString &folder) {
    const QStringList place = {u"--server"_s, folder, u"--database"_s, Installation::prefix.toString()};
    // The order matters: the firm is added to what "create" has made.
    for (const QStringList &command :
         {QStringList{u"create"_s},
          QStringList{u"company"_s, u"--name"_s, Installation::firmName.toString()}})
        if (const SetupRun run = runSetup(command + place); run.exitCode != 0)
            throw Exception(run.errors);
    // A rate that a test lacks must not be fetched from the bank itself.
    ado::openSession(connectionTo(folder, Installation::prefix.toString() + u"_bin"_s))
        ->execute(u"INSERT INTO DBASEINIT ([X_IUSER],[TYPE],[SECTION],[KEY],[VALUE]) "
                  u"VALUES (0, 4, 'NBP', 'Adres', 'http://127.0.0.1:1')"_s);
}

Installation::Installation()
    : Installation([] {
          static const QString prepared = preparedFolder();
          return prepared;
      }()) {}

Installation::Installation(const QString &copied) {
    const QDir target(folder());
    // Copies the files directly in the folder, without subfolders.
    for (const QFileInfo &file : QDir(copied).entryInfoList(QDir::Files))
        QFile::copy(file.filePath(), target.filePath(file.fileName()));
    // Points the copied settings to the new folder, so that a test does not work on the databases
    // it was copied from.
    SettingsFile(target.filePath(u"Dididiz.ini"_s)).writeString(u"SQL"_s, u"Serwer"_s, folder());
}
