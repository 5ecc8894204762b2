/*
 * Checks file names, versions, copying, opening and the choice of the data folders. The fixture
 * pretends that the program lies in BIN below a temporary root by setting the MainVar globals that
 * the tested functions read. Its destructor clears them again. The last test also changes the
 * environment and a switch that the destructor does not touch, and restores both itself.
 */
#include "foundation/lib_files.h"

#include "foundation/main_var.h"
#include "platform/system/machine.h"
#include "platform/system/system_path.h"
#include "support/print_qstring.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QFileInfo>
#include <QTemporaryDir>

using namespace Qt::StringLiterals;

namespace {

// ASSERT_TRUE needs a function that returns nothing, and it leaves just this helper, not the
// calling test. The content is on disk on return, as the QFile closes when it goes out of scope.
void writeFile(const QString &path, const QByteArray &content) {
    QFile file(path);
    ASSERT_TRUE(file.open(QFile::WriteOnly));
    file.write(content);
}

// The word "missing" tells a file that cannot be opened from an empty one.
QByteArray readFile(const QString &path) {
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.readAll() : "missing"_ba;
}

// A program in a folder of its own; the globals that name its folders go back at the end.
class LibFiles : public testing::Test {
protected:
    // The path mixes slash and backslash, so the tested functions have to cope with both. BIN is
    // really created, because a test writes the ini file into it.
    LibFiles() {
        MainVar::mainApplicationExeName = root.path() + u"/BIN\\"_s;
        MainVar::mainMainIni = u"Dididiz.ini"_s;
        MainVar::mainExeFile = u"Dididiz.exe"_s;
        QDir(root.path()).mkdir(u"BIN"_s);
    }
    ~LibFiles() override {
        for (QString *text : {&MainVar::mainApplicationExeName, &MainVar::mainMainIni, &MainVar::mainExeFile,
                              &MainVar::mainApplicationDataDir, &MainVar::mainBackupDirectory})
            text->clear();
    }

    QTemporaryDir root;
};

} // namespace

TEST_F(LibFiles, NamesWithoutExtension) {
    EXPECT_EQ(ExtractFileNameWithoutExt(u"c:\\a.b\\b.c.txt"_s), u"b.c"_s);
    // The dot in the folder's name is no start of an extension.
    EXPECT_EQ(ExtractFileNameWithoutExt(u"/a.b/b"_s), u"b"_s);
    // Only the last folder is cut off; BINARY, which begins with the same letters, stays.
    EXPECT_EQ(withoutBinFolder(u"c:\\BINARY\\BIN\\"_s), u"c:\\BINARY\\"_s);
}

TEST_F(LibFiles, VersionsReadAsDatabasesRecordThem) {
    const QString version = GetFileVersion(libraryFile());
    // The second number is written with a leading zero, as in 3.07.1.
    EXPECT_THAT(version.toStdString(), testing::MatchesRegex("[0-9]+\\.0[0-9]+\\.[0-9]+"));
    EXPECT_EQ(GetFileVersion(root.filePath(u"missing"_s)), QString());
    EXPECT_TRUE(GetFileVersionDateTime(libraryFile()).startsWith(version + u' '));
}

TEST_F(LibFiles, CopyNeverLosesAFile) {
    const QString source = root.filePath(u"a"_s), target = root.filePath(u"b"_s);
    writeFile(source, "new");
    writeFile(target, "old");
    // Copying a file onto itself succeeds, but must not empty it by opening the target for writing
    // first.
    EXPECT_TRUE(Lib::CopyFileTo(source, source));
    EXPECT_EQ(readFile(source), "new"_ba);
    // The old target may not be touched before the source is known to be readable.
    EXPECT_FALSE(Lib::CopyFileTo(root.filePath(u"missing"_s), target));
    EXPECT_EQ(readFile(target), "old"_ba);
    EXPECT_TRUE(Lib::CopyFileTo(source, root.path() + u"\\b"_s));
    EXPECT_EQ(readFile(target), "new"_ba);
    // A folder cannot be replaced by a file. After this failure just a and b may lie in the root,
    // with no temporary copy beside them.
    EXPECT_FALSE(Lib::CopyFileTo(source, root.filePath(u"BIN"_s)));
    EXPECT_EQ(QDir(root.path()).entryList(QDir::Files).size(), 2) << "nothing half copied stays";
}

TEST_F(LibFiles, OpeningCreatesAFileOrKeepsWhatItHolds) {
    QFile file;
    ASSERT_TRUE(_OpenFile(file, root.path() + u"\\a"_s));
    file.write("old");
    // The same QFile is still open from the first call. It has to be closed first, which also
    // writes "old" to the disk, and then opened so that reading starts at the beginning.
    ASSERT_TRUE(_OpenFile(file, root.filePath(u"a"_s)));
    EXPECT_EQ(file.readAll(), "old"_ba);
    EXPECT_FALSE(_OpenFile(file, root.filePath(u"missing/a"_s)));
}

TEST_F(LibFiles, DataLieBesideTheProgram) {
    // The data folder is the program's own BIN, while BACKUP is created next to it, one level up.
    PrepareApplicationDataDir();
    EXPECT_EQ(MainVar::mainApplicationDataDir, root.path() + u"/BIN\\"_s);
    EXPECT_EQ(MainVar::mainBackupDirectory, root.path() + u"\\BACKUP"_s);
    EXPECT_TRUE(QFileInfo::exists(root.filePath(u"BACKUP"_s)));
}

TEST_F(LibFiles, UsersMayHaveDataOfTheirOwn) {
    const QByteArray home = qgetenv("XDG_DATA_HOME");
    qputenv("XDG_DATA_HOME", QFile::encodeName(root.filePath(u"home"_s)));
    // The random end of the temporary folder's name makes the program's name unique, since the
    // shared backup folder lies outside the root and other runs may use it at the same time.
    const QString program = u"test"_s + root.path().section(u'/', -1);
    MainVar::mainExeFile = program + u".exe"_s;
    MainVar::mainAzure = true;
    // The ini file beside the program has to be copied into the user's folder, which is named
    // after the program without .exe.
    writeFile(root.filePath(u"BIN/Dididiz.ini"_s), "[SQL]");
    PrepareApplicationDataDir();
    // The fixture does not reset this switch, and the tests after this one expect it off.
    MainVar::mainAzure = false;
    EXPECT_EQ(readFile(root.filePath(u"home/Zaziro2/"_s + program + u"/Dididiz.ini"_s)), "[SQL]"_ba);
    EXPECT_TRUE(MainVar::mainApplicationDataDir.startsWith(root.filePath(u"home"_s)));
    // Backups lie in a folder that all users share. Where the tests may not write, the user's own is used.
    EXPECT_TRUE(QFileInfo::exists(systemPath(MainVar::mainBackupDirectory)));
    QDir(u"/var/lib/Zaziro2/"_s + program).removeRecursively();
    // rmdir fails on a folder that is not empty, so data of other programs in it stay.
    QDir().rmdir(u"/var/lib/Zaziro2"_s);
    // A null array means that the variable was not set at all, which differs from an empty value.
    home.isNull() ? qunsetenv("XDG_DATA_HOME") : qputenv("XDG_DATA_HOME", home);
}
