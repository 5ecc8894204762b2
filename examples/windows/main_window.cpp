/*
 * Builds the main window: a grid of employees with its navigator, and buttons for the other
 * windows, sample messages and a progress. The constructor sets up the answers to messages before
 * it opens the table and binds the grid. A timer runs beside all this and ends the program once
 * the connection is gone.
 */
#include "main_window.h"

#include "calendar.h"
#include "controls_window.h"
#include "fields_window.h"
#include "forms/controls/button.h"
#include "forms/data/db_grid.h"
#include "forms/data/db_navigator.h"
#include "forms/messages/install_windows.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/progress.h"
#include "main/data.h"
#include "personnel/personnel_module.h"

#include <QBoxLayout>
#include <QCoreApplication>
#include <QTimer>

#include <thread>

using namespace Qt::StringLiterals;

namespace {

void showMessages() {
    InfoMsg(u"Listę płac za październik zamknięto."_s);
    WarningMsg(u"Pracownik Łukasz Żółć nie ma numeru PESEL."_s);
    constexpr int number = 900; // by which the user's choice is kept
    CondWarnMsg(number, u"Tę wiadomość można wyłączyć."_s);
    // No is the default, and Cancel counts as no: only a clear yes shows the error.
    if (Confirm(u"Pokazać jeszcze błąd ze szczegółami?"_s, buttonsYesNoCancel | defaultNo) == answerYes)
        DetailErrorMsg(u"Nie można połączyć się z serwerem."_s, u"Serwer \"kadry\" nie odpowiada od 30 s."_s);
}

void showProgress() {
    constexpr int steps = 200;
    BeginStripe(1, steps, u"Przeliczanie kartotek"_s);
    // Asks before each step whether the user has broken off, so the wait for that is about one
    // step of 20 ms. All 200 steps take at least four seconds.
    for (int step = 1; step <= steps && !isWorkBroken(); ++step) {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        GoStripe(u"Kartoteka %1"_s.arg(step));
    }
    // Reached after a break as well, since the loop then simply ends.
    EndStripe();
}

// An administrator may end the session, and who logs in elsewhere asks whether this one is alive: for 15
// seconds.
void lookAfterSession(QObject &owner) {
    // Belongs to the window, so the checks end with it.
    auto *const timer = new QTimer(&owner);
    QObject::connect(timer, &QTimer::timeout, timer, [timer] {
        try {
            DM->CheckIfYouAreStillConnected(true);
        } catch (const Exception &failure) {
            // Stopped before the message appears: while that is open, events go on, and the timer
            // would bring up another message every five seconds.
            timer->stop();
            ErrorMsg(failure.message());
        }
        if (!MainVar::mainBinConnection)
            QCoreApplication::quit();
    });
    // Five seconds leave room for about three checks within those 15.
    timer->start(std::chrono::seconds(5));
}

} // namespace

MainWindow::MainWindow() : TXForm(u"DemoMainF"_s) {
    setWindowTitle(u"Pracownicy"_s);
    resize(760, 420);
    becomeMainWindow(*this);
    answerWithCalendar(*this);
    lookAfterSession(*this);
    answer(confirmDeleteMessage, [](qint64, qint64) {
        // The answer is 1 only for yes, and No is the default, so a hasty Enter deletes nobody.
        return Confirm(u"Usunąć pracownika?"_s, buttonsYesNo | defaultNo) == answerYes;
    });

    PDM->PracownikT->Reopen();
    auto *const navigator = new TRDBNavigator(this);
    navigator->SetDataSource(PDM->PracownikS);
    navigator->setFixedSize(260, 26);
    auto *const grid = new TRDBGrid(this);
    grid->Columns = {{.FieldName = u"Nazwisko"_s, .Width = 180},
                     {.FieldName = u"Imie"_s, .Width = 150},
                     {.FieldName = u"Data_zatrudnienia"_s, .Width = 100},
                     {.FieldName = u"Dzial"_s, .Width = 200, .ReadOnly = true}};
    grid->SetDataSource(PDM->PracownikS);

    auto *const bar = new QHBoxLayout;
    bar->addWidget(navigator);
    bar->addStretch();
    // std::function lets lambdas and plain functions share one array.
    const std::pair<QString, std::function<void()>> others[] = {
        {u"&Kontrolki"_s, [] { TXForm::Create<ControlsWindow>()->ShowModal(); }},
        {u"&Pola systemowe"_s, [] { TXForm::Create<FieldsWindow>()->ShowModal(); }},
        {u"Ko&munikaty"_s, showMessages},
        {u"P&ostęp"_s, showProgress}};
    for (const auto &[caption, open] : others) {
        auto *const button = new TRButton(this, caption);
        // Copies the function into the handler, as the array is gone when the constructor ends.
        button->OnClick = [open](QObject &) { open(); };
        bar->addWidget(button);
    }
    auto *const all = new QVBoxLayout(this);
    all->addLayout(bar);
    all->addWidget(grid);
}

// Clears the handle so that it does not go on naming a window that is gone.
MainWindow::~MainWindow() { MainVar::MainFormHandle = 0; }
