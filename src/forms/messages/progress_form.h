#pragma once

#include "forms/messages/message_form.h"
#include "foundation/progress.h"

#include <QElapsedTimer>
#include <QProgressBar>

// Shows how far long work is, how fast it goes and how long it will still take. Reports that come meanwhile
// may be collected in it and printed at the end.
class TProgress : public TXForm, public ProgressWindow {
public:
    explicit TProgress(bool staysOnTop);

    void Stripe(int total, const QString &FormCaption, const QString &text, prgOps sBreak) override;
    void GoStripe(const QString &text) override;
    void NGoStripe(int NStep); // jumps to that step
    bool isBroken() const override { return Broken; }

    bool collectsReports() const override;
    void collect(MessageKind kind, const QString &marker, const QString &message) override;
    bool staysForReading() override;

    // The percentage and the button that people see.
    QLabel lblProc{this};
    TRButton BreakBtn{this};

protected:
    void DoShow() override;
    void reject() override;
    void keyPressEvent(QKeyEvent *event) override;

private:
    struct Report {
        QString moment, kind, step, message;
    };
    class SpeedGraph;

    enum class End { done, broken };
    void ClearControls(End end);
    void arrange();
    void showTimes();
    void breakOff();
    bool mayClose();
    void toggleDetails();
    void print();
    QString Druk() const; // the report as a page; gives its path

    double Step = 0, CurStp = 0; // of the bar, which has 100
    int LastPosition = 0;
    std::array<double, 101> arrV{}; // steps in a second, for each place of the bar
    QElapsedTimer StartTmPr, EndTmPr;
    double totalSeconds = 0;
    bool Broken = false, Ended = false, Details = false;
    std::array<int, 6> counts{}; // of reports by their kind
    std::vector<Report> reports;

    QLabel Msg{this}, lblPozostalo{this}, lblCzas{this}, lblTotal{this}, lblOps{this};
    QProgressBar ProgressBar{this};
    TRButton DetailBtn{this}, PrintBtn{this}, CloseBtn{this};
    QPlainTextEdit Memo{this};
    QWidget *const graph;
};
