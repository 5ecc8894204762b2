#pragma once

#include <QFileDialog>

// Speaks Polish also where Qt's own translation isn't installed.
class FileDialog : public QFileDialog {
public:
    FileDialog(QWidget *parent, const QString &title, const QString &folder, const QString &filter = {});
};
