// A desktop program over the demo's firm: its employees, the controls of the product, the parameters of
// system fields, messages and a progress. examples/host makes the data anew in each run. With the name of a
// file, it leaves a picture of its first window there and ends.

#include "main_window.h"

#include "forms/messages/install_windows.h"
#include "foundation/main_var.h"
#include "interface/r_api.h"
#include "interface/r_api_connect.h"
#include "interface/r_api_login.h"
#include "platform/system/exception.h"

#include <QApplication>
#include <QProcess>
#include <QRandomGenerator>
#include <QTemporaryDir>
#include <QTimer>

#include <iostream>

using namespace Qt::StringLiterals;

namespace {

void require(bool succeeded) {
    if (!succeeded)
        throw Exception(MainVar::mainLastError);
}

void makeData(const QString &folder, const QString &password) {
    std::cout << "The demo makes its firm (some seconds)" << std::endl;
    qputenv("DADEVE_ADMIN_PASSWORD", password.toUtf8());
    QProcess demo;
    demo.setProcessChannelMode(QProcess::ForwardedErrorChannel);
    demo.start(QApplication::applicationDirPath() + u"/host"_s, {folder});
    if (!demo.waitForFinished(-1) || demo.exitStatus() != QProcess::NormalExit || demo.exitCode() != 0)
        throw Exception(u"The demo has failed"_s);
}

// Once the window has come to rest: only then does a grid read its rows.
void endWithPicture(QWidget &window, const QString &file) {
    QTimer::singleShot(std::chrono::seconds(1), &window, [&window, file] {
        QApplication::exit(window.grab().save(file) ? EXIT_SUCCESS : EXIT_FAILURE);
    });
}

int work(const QString &folder, const QString &picture) {
    const QString password = u"Demo#%1"_s.arg(QRandomGenerator::system()->bounded(10'000'000, 100'000'000));
    makeData(folder, password);
    RApi::libraryLoaded({});
    constexpr int firm = 1;
    require(RApi::ConnectBin(folder) && RApi::LoginUser(u"ADMIN"_s, password) && RApi::ConnectDaneX(firm));

    MainVar::mainDiagnostics = true; // a right click beside the controls offers to change the window
    const auto window = TXForm::Create<MainWindow>();
    installWindows();
    window->show();
    if (!picture.isEmpty())
        endWithPicture(*window, picture);
    const int status = QApplication::exec();
    removeWindows();
    return status;
}

} // namespace

int main(int count, char **arguments) {
    QApplication application(count, arguments);
    const QTemporaryDir place;
    int status = EXIT_FAILURE;
    try {
        status = work(place.filePath(u"demo"_s), QApplication::arguments().value(1));
    } catch (const Exception &failure) {
        std::cerr << "windows: " << failure.message().toStdString() << '\n';
    }
    RApi::ApiFinalize();
    return status;
}
