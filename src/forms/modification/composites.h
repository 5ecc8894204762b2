#pragma once

#include <QString>

class QWidget;

// Hosts show some data by a panel with several controls on it. Users modify the panel, and rows of CONTROLS
// know it by its name without the prefix.
struct Composite {
    QStringView panel, kind;
    // What is on it, under the same name with these prefixes. A click on the first ones counts for the panel.
    std::array<QStringView, 2> parts, ownParts;
    bool showsField = true; // else a whole table

    // Null for any other control.
    static const Composite *of(QStringView nameOfPanel);
    static const Composite *ofKind(QStringView kind);
};

QString storedName(const QString &control);

QWidget &panelOf(QWidget &control); // for a part of a composite, else the control itself
