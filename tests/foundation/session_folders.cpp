/*
 * Checks that PrepareTempDir makes a new private folder under the base named in the settings, and
 * that it clears away what ended processes left there. The fixture writes the settings into a
 * temporary directory and points the globals of MainVar at it.
 */
#include "foundation/session_folders.h"

#include "foundation/main_var.h"
#include "platform/system/system_path.h"
#include "support/print_qstring.h"

#include <gmock/gmock.h>

#include <QDir>
#include <QScopedValueRollback>
#include <QTemporaryDir>

#include <sys/wait.h>
#include <unistd.h>

using namespace Qt::StringLiterals;
using testing::UnorderedElementsAre;

namespace {

// The settings name a base folder for temporary files.
class SessionFolders : public testing::Test {
protected:
    // Not in the constructor, because a failing ASSERT_TRUE returns from its function, which a
    // constructor does not allow.
    void SetUp() override {
        QFile settings(root.filePath(u"Dididiz.ini"_s));
        ASSERT_TRUE(settings.open(QFile::WriteOnly));
        settings.write("[TempDir]\r\nAllMachines=" + base.toUtf8() + "\r\n");
    }
    QStringList folders() const {
        return QDir(systemPath(base)).entryList(QDir::AllEntries | QDir::NoDotAndDotDot);
    }
    QString nameOf(const QString &folder) const {
        EXPECT_TRUE(folder.startsWith(base + u'\\')) << folder.toStdString();
        // One more than the base, to skip the backslash checked above.
        return folder.mid(base.size() + 1);
    }

    QTemporaryDir root;
    // Built from root, so it must be declared after it.
    const QString base = root.path() + u"\\Tmp"_s;
    QScopedValueRollback<QString> data{MainVar::mainApplicationDataDir, root.path() + u'/'};
    QScopedValueRollback<QString> file{MainVar::mainMainIni, u"Dididiz.ini"_s};
};

} // namespace

TEST_F(SessionFolders, AreNewAndPrivate) {
    const QString first = PrepareTempDir(), second = PrepareTempDir();
    EXPECT_THAT(folders(), UnorderedElementsAre(nameOf(first), nameOf(second)));
    for (const QString &folder : {first, second})
        EXPECT_EQ(QFile::permissions(systemPath(folder)) & (QFile::ReadGroup | QFile::ReadOther),
                  QFile::Permissions());
}

TEST_F(SessionFolders, OfKilledProgramsGoWithTheNextSession) {
    // Names that only resemble a session folder, in lower case or one letter longer, must survive
    // the clearing.
    const QString ours = PrepareTempDir(), strange = nameOf(ours).toLower(), longer = nameOf(ours) + u"A"_s;
    for (const QString &folder : {strange, longer})
        QDir(systemPath(base)).mkdir(folder);
    // The child leaves through _exit, which runs no destructors or exit handlers, so its folder
    // stays behind as after a kill.
    if (const pid_t killed = fork(); killed == 0) {
        QDir(systemPath(PrepareTempDir())).mkdir(u"page"_s);
        _exit(0);
    } else {
        // Waits until the child is gone; its process could still count as running otherwise.
        waitpid(killed, nullptr, 0);
    }
    EXPECT_EQ(folders().size(), 4);
    const QString next = PrepareTempDir();
    // The child's folder has gone together with its subfolder, while ours stays because its
    // process still runs.
    EXPECT_THAT(folders(), UnorderedElementsAre(nameOf(ours), strange, longer, nameOf(next)));
}
