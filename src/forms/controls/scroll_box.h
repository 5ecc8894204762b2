#pragma once

#include <QScrollArea>

// Controls may lie beyond its edge: people scroll to them.
class TScrollBox : public QScrollArea {
public:
    explicit TScrollBox(QWidget *parent = nullptr);
};
