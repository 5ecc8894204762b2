/*
 * Checks the deletion of files by mask, the emptying of folders and the clearing of a session's
 * folders, on real files below a temporary root. Each test first builds its tree with make, then
 * calls the function, then compares what left finds. Paths are mostly passed with backslashes,
 * which the tested functions must understand on a system that uses slashes. System folders are not
 * emptied here; for them the tests ask for the reason of refusal.
 */
#include "foundation/file_removal.h"

#include "foundation/main_var.h"
#include "foundation/session_folders.h"
#include "platform/system/exception.h"
#include "support/print_qstring.h"

#include <gmock/gmock.h>

#include <QDir>
#include <QScopedValueRollback>
#include <QTemporaryDir>

using namespace Qt::StringLiterals;
using testing::ElementsAre;

namespace {

// Each test gets a fresh root, which QTemporaryDir deletes together with its content when the
// fixture ends.
class FileRemoval : public testing::Test {
protected:
    // A name with a slash at its end is a folder.
    void make(const QStringList &names) const {
        // The names are made in order, and opening a file does not create its folder, so a folder
        // must stand before the files in it.
        for (const QString &name : names)
            if (name.endsWith(u'/'))
                QDir(root.path()).mkpath(name);
            else
                EXPECT_TRUE(QFile(root.filePath(name)).open(QFile::WriteOnly)) << name.toStdString();
    }
    QStringList left(const QString &folder) const {
        // Hidden entries are listed too, or a forgotten dot file would pass for an empty folder.
        // QDir sorts by name without regard to case, which the expected orders below rely on.
        return QDir(root.filePath(folder)).entryList(QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot);
    }

    const QTemporaryDir root;
};

} // namespace

TEST_F(FileRemoval, GoesByMaskAndExceptions) {
    // Nine entries directly in d; the first mask takes one and leaves eight.
    make({u"d/"_s, u"d/a.txt"_s, u"d/A.doc"_s, u"d/ab.txt"_s, u"d/none"_s, u"d/Keep.x"_s, u"d/[n].txt"_s,
          u"d/n.txt"_s, u"d/.hidden"_s, u"d/sub/"_s});
    const QString folder = root.filePath(u"d"_s);
    AllFMaskDelete(folder + u"\\[n].*"_s);
    EXPECT_EQ(left(u"d"_s).size(), 8);
    // The mask *.* also takes "none", which has no dot. Keep.x stays although the exception is
    // written keep.X, and a.txt stays while ab.txt goes.
    AllFMaskDelete(folder + u"\\*.*"_s, u"keep.X"_s, u";a.txt;x.txt"_s);
    EXPECT_THAT(left(u"d"_s), ElementsAre(u".hidden"_s, u"A.doc"_s, u"a.txt"_s, u"Keep.x"_s, u"sub"_s));
    FDelete(folder + u"\\A.doc"_s);
    // The file went with the call before, and deleting one that is not there must throw.
    EXPECT_THROW(FDelete(folder + u"\\A.doc"_s), Exception);
}

TEST_F(FileRemoval, NeverLeavesTheFolder) {
    // The third name is one file in d whose name holds backslashes. Read as separators it would
    // lead to kept/a, which must survive.
    make({u"d/.deep/er/"_s, u"d/.deep/er/a"_s, u"d/..\\kept\\a"_s, u"kept/"_s, u"kept/a"_s});
    // Links to kept lie directly in d, deeper in it, and in place of the emptied folder itself.
    // None may be followed into kept.
    for (const QString &link : {u"d/link"_s, u"d/.deep/link"_s, u"top"_s})
        EXPECT_TRUE(QFile::link(root.filePath(u"kept"_s), root.filePath(link)));
    EmptyDirectory(root.path() + u"\\top\\"_s);
    EmptyDirectory(root.path() + u"\\d\\"_s);
    // An empty path has to return without an exception.
    EmptyDirectory({});
    EXPECT_THAT(left(u"d"_s), ElementsAre());
    EXPECT_THAT(left(u"kept"_s), ElementsAre(u"a"_s));
}

// Only the reason is asked for, lest a mistake empties the machine that runs the tests.
TEST_F(FileRemoval, SparesWhatTheMachineLivesOn) {
    make({u"folder/"_s});
    EXPECT_TRUE(QFile::link(u"/usr"_s, root.filePath(u"link"_s)));
    // The paths are resolved before they are judged: /usr/lib/.. and the link both lead to /usr.
    // An empty reason means that the folder may be emptied.
    for (const auto &[folder, reason] :
         {std::pair(u"/"_s, u"Nie można usunąć katalogu głównego na dysku /"_s),
          std::pair(u"d:\\"_s, u"Nie można usunąć katalogu głównego na dysku D:"_s),
          std::pair(u"\\usr\\"_s, u"Are you crazy?!"_s), std::pair(u"/usr/lib/.."_s, u"Are you crazy?!"_s),
          std::pair(root.filePath(u"link"_s), u"Are you crazy?!"_s),
          std::pair(QDir::homePath(), u"Are you crazy?!"_s),
          std::pair(root.filePath(u"folder"_s), QString())})
        EXPECT_EQ(reasonNotToEmpty(folder), reason) << folder.toStdString();
}

TEST_F(FileRemoval, EndsTheSessionsFolders) {
    make({u"temp/sub/"_s, u"temp/sub/a"_s, u"EXPORT/7/"_s, u"backup/"_s, u"backup/a"_s, u"rc/"_s, u"rc/a"_s});
    // The rollbacks restore the globals at the end of the test, so that later tests do not see
    // folders that are gone.
    QScopedValueRollback temporary(MainVar::mainTempDirectory, root.path() + u"\\temp"_s);
    QScopedValueRollback exported(MainVar::mainExportDirectory, root.path() + u"\\EXPORT\\7"_s);
    const QScopedValueRollback backup(MainVar::mainBackupDirectory, root.path() + u"\\backup"_s);
    const QScopedValueRollback view(MainVar::mainRCDir, root.path() + u"\\rc"_s);
    // Only the temporary and export folders go in this call. EXPORT itself stays, without its 7,
    // and rc stays until mainRC is set.
    RemoveTempDir();
    EXPECT_THAT(left({}), ElementsAre(u"backup"_s, u"EXPORT"_s, u"rc"_s));
    EXPECT_THAT(left(u"EXPORT"_s), ElementsAre());
    EXPECT_THAT(left(u"backup"_s), ElementsAre(u"a"_s));

    const QScopedValueRollback shown(MainVar::mainRC, true);
    MainVar::mainExportDirectory = root.path() + u"\\backup"_s; // no folder of exports
    // With mainDebug set, rc has to be empty after the call; the call without it must remove the
    // folder itself. The temporary folder is already gone by then, which must not matter.
    QScopedValueRollback debugging(MainVar::mainDebug, true);
    RemoveTempDir();
    EXPECT_THAT(left(u"rc"_s), ElementsAre());
    MainVar::mainDebug = false;
    RemoveTempDir();
    EXPECT_THAT(left({}), ElementsAre(u"backup"_s, u"EXPORT"_s));
}
