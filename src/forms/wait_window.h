#pragma once

#include <QDialog>
#include <QLabel>

// Says that something takes its time, and waits for no answer.
class TfrmXWait : public QDialog {
public:
    enum Kind { translation, databaseUpdate };

    explicit TfrmXWait(Kind Mode);

private:
    QLabel Label1{this};
};
