#include "forms/messages/progress_form.h"

#include "forms/remote/remote_view.h"
#include "foundation/lib_screen.h"
#include "foundation/main_var.h"
#include "foundation/messages.h"
#include "foundation/window_message_numbers.h"
#include "main/data.h"
#include "platform/system/format_date.h"
#include "platform/system/window_messages.h"
#include "printouts/page_parts.h"
#include "printouts/printout.h"

#include <QApplication>
#include <QKeyEvent>
#include <QPainter>

using namespace Qt::StringLiterals;
using MainVar::mainUserCommLog;

namespace {

constexpr int barMaximum = 100, formWidth = 560, formHeight = 112, detailsHeight = 70, logHeight = 160;
constexpr int commandWidth = 90, textHeight = 16;

QColor colourOfStyle() {
    static constexpr struct {
        QStringView style;
        QRgb colour;
    } known[] = {
        {u"ZAZIRO2 Red", 0xEE5E2D}, {u"ZAZIRO2", 0x0075DA},           {u"Copper", 0xE46B60},
        {u"Light", 0x00B213},       {u"Lavender Classico", 0x74E84D}, {u"SAP Golden Thread", 0xF5AD03},
        {u"SAP Fiori", 0x2E96CD}};
    for (const auto &[style, colour] : known)
        if (style == u"ZAZIRO2" ? MainVar::mainStyleName.startsWith(style) : MainVar::mainStyleName == style)
            return QColor(colour);
    return QColor(0x008000);
}

QString detailsCaption(bool areOpen) { return areOpen ? u"Szczegóły «"_s : u"Szczegóły »"_s; }

// "0:07", "10 min", "2 h 5 min"
QString durationText(double seconds) {
    const int whole = int(seconds), minutes = whole / 60, hours = minutes / 60;
    if (hours > 0)
        return u"%1 h %2 min"_s.arg(hours).arg(minutes % 60);
    return minutes >= 10 ? u"%1 min"_s.arg(minutes) : u"%1:%2"_s.arg(minutes).arg(whole % 60, 2, 10, '0'_L1);
}

} // namespace

// The speed at each place of the bar.
class TProgress::SpeedGraph : public QWidget {
public:
    explicit SpeedGraph(TProgress &form) : QWidget(&form), form(form) {}

protected:
    void paintEvent(QPaintEvent *) override {
        const QColor colour = colourOfStyle();
        constexpr double paleness = 190 / 240.0;
        const int column = Lib::Spp(4), high = Lib::Spp(53), reach = Lib::Spp(50),
                  position = form.LastPosition;
        QPainter painter(this);
        painter.fillRect(0, 0, column * position, high,
                         QColor::fromHslF(colour.hslHueF(), colour.hslSaturationF(), float(paleness)));
        const double largest = *std::max_element(form.arrV.begin(), form.arrV.begin() + position + 1);
        for (int place = 0; largest > 0 && place < position; ++place) {
            const int height = int(form.arrV[size_t(place) + 1] * reach / largest);
            painter.fillRect(column * place, high - height, column, height, colour);
        }
    }

private:
    const TProgress &form;
};

TProgress::TProgress(bool staysOnTop) : TXForm(u"Progress"_s), graph(new SpeedGraph(*this)) {
    setWindowFlag(Qt::WindowStaysOnTopHint, staysOnTop);
    setWindowModality(Qt::ApplicationModal); // the other windows wait
    setTag(*this, shownAsMessage);
    resize(formWidth, formHeight);
    ProgressBar.setRange(0, barMaximum);
    ProgressBar.setTextVisible(false);
    Msg.setTextFormat(Qt::PlainText);
    lblProc.setAlignment(Qt::AlignRight);
    BreakBtn.setText(u"&Przerwij"_s);
    PrintBtn.setText(u"&Drukuj"_s);
    CloseBtn.setText(u"&Zamknij"_s);
    Memo.setReadOnly(true);
    BreakBtn.OnClick = [this](QObject &) { mainUserCommLog ? breakOff() : reject(); };
    DetailBtn.OnClick = [this](QObject &) { toggleDetails(); };
    PrintBtn.OnClick = [this](QObject &) { print(); };
    CloseBtn.OnClick = [this](QObject &) {
        sendWindowMessage(MainVar::MainFormHandle, reportClosedMessage);
        hide();
    };
}

void TProgress::DoShow() {
    TXForm::DoShow();
    Details = DM && DM->ReadUserIniBool(objectName(), u"Details"_s, false);
    DetailBtn.setText(detailsCaption(Details));
    PrintBtn.setEnabled(false);
    CloseBtn.setEnabled(false);
    arrange();
}

void TProgress::arrange() {
    const auto place = [](QWidget &control, int x, int y, int wide, int high) {
        control.setGeometry(Lib::Spp(x), Lib::Spp(y), Lib::Spp(wide), Lib::Spp(high));
    };
    constexpr int side = 10, inner = formWidth - 2 * side, beside = 412, panels = 45;
    const int buttons = Details ? panels + detailsHeight + 1 : panels,
              below = buttons + messageButtonHeight + 8;
    place(Msg, side, 6, inner, textHeight);
    place(ProgressBar, side, 24, inner, textHeight);
    place(*graph, side, panels, 400, 53);
    place(lblTotal, beside, panels, 138, textHeight);
    place(lblOps, beside, panels + 20, 138, textHeight);
    place(DetailBtn, side, buttons, commandWidth, messageButtonHeight);
    place(BreakBtn, formWidth - side - commandWidth, buttons, commandWidth, messageButtonHeight);
    place(lblPozostalo, side, below, 110, textHeight);
    place(lblCzas, side + 115, below, 120, textHeight);
    place(lblProc, formWidth - side - 60, below, 60, textHeight);
    const int log = formHeight + (Details ? detailsHeight : 0);
    place(Memo, side, log, inner, logHeight - 40);
    place(PrintBtn, formWidth - side - 2 * commandWidth - 7, log + logHeight - 34, commandWidth,
          messageButtonHeight);
    place(CloseBtn, formWidth - side - commandWidth, log + logHeight - 34, commandWidth, messageButtonHeight);
    for (QWidget *control : {graph, static_cast<QWidget *>(&lblTotal), static_cast<QWidget *>(&lblOps)})
        control->setVisible(Details);
    for (QWidget *control : {static_cast<QWidget *>(&Memo), static_cast<QWidget *>(&PrintBtn),
                             static_cast<QWidget *>(&CloseBtn)})
        control->setVisible(mainUserCommLog);
    setFixedSize(QSize(Lib::Spp(formWidth), Lib::Spp(log + (mainUserCommLog ? logHeight : 0)))
                     .grownBy(contentsMargins()));
}

void TProgress::Stripe(int total, const QString &FormCaption, const QString &text, prgOps sBreak) {
    Msg.setText(text + u" . . ."_s);
    Step = total > 0 ? double(barMaximum) / total : 0;
    setWindowTitle(FormCaption);
    ProgressBar.setValue(0);
    lblPozostalo.setText(u"Pozostało czasu:"_s);
    lblProc.setText(u"0%"_s);
    BreakBtn.setEnabled(sBreak != prgBreakDisable);
    StartTmPr.start();
    EndTmPr.start();
    show();
    raise();
    QApplication::processEvents();
}

// People may press the button meanwhile. The window changes only when the bar moves.
void TProgress::GoStripe(const QString &text) {
    QApplication::processEvents();
    if (Step <= 0 || Broken)
        return;
    if (!text.isEmpty() && text != Msg.text())
        Msg.setText(text);
    const int LastStep = nearestInt(CurStp);
    CurStp += Step;
    const int position = std::min(barMaximum, nearestInt(CurStp));
    if (position == LastStep)
        return;
    TrimAppMemorySize();
    ProgressBar.setValue(position);
    double speed = arrV[size_t(LastPosition)]; // the last one, when no time has passed
    if (const double seconds = double(EndTmPr.nsecsElapsed()) / 1e9; seconds > 0)
        speed = (LastPosition == 0 ? 0.5 : 1) / Step / seconds;
    std::fill(arrV.begin() + LastPosition + 1, arrV.begin() + position + 1, speed);
    lblOps.setText(u"Szybkość: %1 op/s"_s.arg(speed, 0, 'f', 2));
    LastPosition = position;
    graph->update();
    showTimes();
    Remote->SendFormImage();
    QApplication::processEvents();
}

void TProgress::NGoStripe(int NStep) {
    if (Step <= 0)
        return;
    ProgressBar.setValue(nearestInt(Step * NStep));
    showTimes();
    QApplication::processEvents();
}

void TProgress::showTimes() {
    EndTmPr.start();
    totalSeconds = double(StartTmPr.elapsed()) / 1000;
    const int position = ProgressBar.value();
    if (position > nearestInt(2 * Step)) {
        lblCzas.setText(durationText((barMaximum - position) * totalSeconds / position));
        lblTotal.setText(u"Czas operacji: "_s + durationText(totalSeconds));
    }
    if (position > 0)
        lblProc.setText(u"%1%"_s.arg(position));
}

void TProgress::ClearControls(End end) {
    const bool wasBroken = end == End::broken;
    Msg.clear();
    ProgressBar.setValue(wasBroken ? 0 : barMaximum);
    lblPozostalo.setText(wasBroken ? u"Przerwany . . ."_s : u"Zakończony . . ."_s);
    lblCzas.clear();
    lblProc.setText(wasBroken ? QString() : u"100%"_s);
    BreakBtn.setEnabled(false);
    PrintBtn.setEnabled(true);
    CloseBtn.setEnabled(true);
}

void TProgress::breakOff() {
    Broken = true;
    ClearControls(End::broken);
}

// --- Reports

bool TProgress::collectsReports() const { return isVisible() && !Broken && !Ended; }

void TProgress::collect(MessageKind kind, const QString &marker, const QString &message) {
    ++counts[size_t(kind)];
    reports.push_back({dateTimeToStr(now()), QString(marker).remove(u'-').trimmed(), Msg.text(), message});
    const Report &report = reports.back();
    if (reports.size() > 1)
        Memo.appendPlainText({});
    Memo.appendPlainText(report.moment + marker + u"\n*** "_s + report.step + u'\n' + message);
}

bool TProgress::staysForReading() {
    if (!mainUserCommLog || reports.empty() || !isVisible())
        return false;
    if (!Broken)
        ClearControls(End::done);
    Ended = true;
    Remote->SendFormImage();
    return true;
}

void TProgress::print() {
    sendWindowMessage(MainVar::MainFormHandle, printingBeginsMessage);
    const QString path = Druk();
    sendWindowMessage(MainVar::MainFormHandle, printReportMessage, qint64(quintptr(path.utf16())));
}

QString TProgress::Druk() const {
    const QString path = temporaryPage(u"_rl"_s, 0, 1);
    const PageParts page(u"progress_report"_s, shades());
    constexpr int longestStep = 255;
    QString rows, summary;
    for (const Report &report : reports)
        rows += page.fill(u"report", {{u"moment", report.moment},
                                      {u"kind", report.kind},
                                      {u"step", report.step.left(longestStep)},
                                      {u"message", report.message}});
    const auto count = [this](MessageKind kind) { return QString::number(counts[size_t(kind)]); };
    for (const auto &[name, value] : {std::pair(u"Status"_s, lblPozostalo.text()),
                                      {u"Czas całkowity"_s, durationText(totalSeconds)},
                                      {u"Błędy"_s, count(MessageKind::Error)},
                                      {u"Ostrzeżenia"_s, count(MessageKind::Warning)},
                                      {u"Informacje"_s, count(MessageKind::Info)},
                                      {u"Potwierdzenia"_s, count(MessageKind::Confirm)}})
        summary += page.fill(u"line", {{u"name", name}, {u"value", value}});
    writePage(path, u"Raport operacji"_s,
              page.fill({}, {{u"caption", windowTitle()},
                             {u"reports", PageValue::markup(rows)},
                             {u"summary", PageValue::markup(summary)}}));
    return path;
}

// --- What people do

void TProgress::toggleDetails() {
    Details = !Details;
    DetailBtn.setText(detailsCaption(Details));
    arrange();
    if (DM)
        DM->WriteUserIniBool(objectName(), u"Details"_s, Details);
}

bool TProgress::mayClose() {
    return mainUserCommLog ||
           (BreakBtn.isEnabled() && Confirm(u"Przerwać operację?"_s, buttonsYesNo) == answerYes);
}

void TProgress::reject() {
    if (!Ended)
        Broken = mayClose();
    if (Broken || Ended)
        TXForm::reject();
}

void TProgress::keyPressEvent(QKeyEvent *event) {
    const int key = event->key();
    if (key != Qt::Key_Escape && key != Qt::Key_Return && key != Qt::Key_Enter)
        return TXForm::keyPressEvent(event);
    mainUserCommLog && !reports.empty() && !Ended ? breakOff() : reject();
}
