#pragma once

#include "forms/modification/placement.h"

#include <QPointer>
#include <QWidget>

#include <array>
#include <functional>

class QMouseEvent;

// Small squares around the control that a user modifies, by which he sizes it, and lines along the edges that
// it shares with its neighbours.
class SizingHandles {
public:
    explicit SizingHandles(QWidget &form) : form(form) {}
    ~SizingHandles();

    void ShowResizePane(); // around the form
    void ShowResizePane(QWidget &control, bool withLines);
    void HideResizePane();
    void hideLines();

    std::function<void(Handle)> grabbed;
    std::function<void(const QMouseEvent &)> dragged;
    std::function<void()> released;

    static bool isPartOf(const QWidget &control); // a handle or a line, no control of the form

private:
    // They lie in the parent of their control, and go with it when it is deleted.
    QWidget &handle(Handle which, QWidget &parent);
    void showLines(const QWidget &control);
    void place(QWidget &parent, const QRect &bounds, const QColor &colour);

    QWidget &form;
    std::array<QPointer<QWidget>, handleCount> handles;
    std::array<QPointer<QWidget>, sideCount> lines;
};
