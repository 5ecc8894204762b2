/*
 * Asks the system on each call who runs this process and where its code lies; nothing is kept
 * between calls. The dynamic linker's own record names the library, and programFile stands in when
 * that record has no name.
 */
#include "platform/system/machine.h"

#include <QFile>
#include <QFileInfo>
#include <QStandardPaths>
#include <QSysInfo>

#include <dlfcn.h>
#include <link.h>
#include <pwd.h>
#include <unistd.h>

using namespace Qt::StringLiterals;

// "pc7.office" becomes "PC7"; a name without a dot is kept whole.
QString computerName() { return QSysInfo::machineHostName().section(u'.', 0, 0).toUpper(); }

QString userName() {
    // The effective user counts, so a program that runs with another account's rights gives that
    // account.
    const passwd *account = ::getpwuid(::geteuid());
    return account ? QFile::decodeName(account->pw_name) : QString();
}

QString programFile() { return QFile::symLinkTarget(u"/proc/self/exe"_s); }

QString libraryFile() {
    Dl_info info;
    link_map *module = nullptr;
    ::dladdr1(reinterpret_cast<const void *>(&libraryFile), &info, reinterpret_cast<void **>(&module),
              RTLD_DL_LINKMAP);
    // The program itself has no name in this list.
    return module && *module->l_name ? QFileInfo(QFile::decodeName(module->l_name)).absoluteFilePath()
                                     : programFile();
}

QString specialFolder(SpecialFolder folder) {
    switch (folder) {
    case SpecialFolder::UserData:
        return QStandardPaths::writableLocation(QStandardPaths::GenericDataLocation);
    case SpecialFolder::UserConfiguration:
        return QStandardPaths::writableLocation(QStandardPaths::GenericConfigLocation);
    case SpecialFolder::CommonData:
        return u"/var/lib"_s;
    }
    return {};
}
