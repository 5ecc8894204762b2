// The edit for a folder.

#include "forms/controls/directory_edit.h"
#include "forms/on_screen.h"
#include "foundation/main_var.h"
#include "platform/system/window_messages.h"
#include "support/print_qstring.h"

#include <QMimeData>
#include <QScopedValueRollback>
#include <QTemporaryDir>

using namespace Qt::StringLiterals;
using Folders = OnScreen;

// Paths are dropped on the edit, then the keyboard asks for a folder while a registered handler
// listens. The text carries over from step to step, so the second drop adds to the first.
TEST_F(Folders, AreChosenOrDropped) {
    const QTemporaryDir home;
    QFile file(home.filePath(u"plik.txt"_s));
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    TDirectoryEdit &edit = shown(std::make_unique<TDirectoryEdit>());
    edit.setObjectName(u"edtFolder"_s);
    EXPECT_EQ(edit.Button().objectName(), u"edtFolderButton"_s);

    const auto drop = [&](const QString &path) {
        QMimeData dropped;
        dropped.setUrls({QUrl::fromLocalFile(path)});
        // A widget has to accept the drag on entry before Qt would deliver a drop, so this event
        // goes first.
        QDragEnterEvent arrival({5, 5}, Qt::CopyAction, &dropped, Qt::LeftButton, Qt::NoModifier);
        QApplication::sendEvent(&edit, &arrival);
        QDropEvent event({5, 5}, Qt::CopyAction, &dropped, Qt::LeftButton, Qt::NoModifier);
        QApplication::sendEvent(&edit, &event);
    };
    // A dropped file stands for its folder: plik.txt gives the path of home.
    drop(file.fileName());
    EXPECT_EQ(edit.text(), home.path());
    edit.MultipleDirs = true;
    drop(u"/"_s);
    EXPECT_EQ(edit.text(), home.path() + u";/"_s);

    int asked = 0;
    const int owner = registerWindow([&](int message, qint64, qint64) { return asked = message; });
    setHandle(window, owner);
    const QScopedValueRollback remote(MainVar::mainRC, true);
    QTest::keyClick(&edit, Qt::Key_Down, Qt::AltModifier);
    EXPECT_EQ(asked, publishFolderMessage) << "in remote view the host shows the folders";
    // The handler writes to the local variable asked, so it has to go before that does.
    unregisterWindow(owner);
}
