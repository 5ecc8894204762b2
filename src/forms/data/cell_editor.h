#pragma once

#include "platform/system/variant.h"

#include <QWidget>

class TField;
class TRDBGrid;
struct TColumn;

// Stands over the current cell of a data grid while people edit it: an edit, or a list of what they may
// choose. It lives as long as its control.
class CellEditor : public QObject {
public:
    explicit CellEditor(TRDBGrid &grid);

    void type(const QString &text); // in place of what stands there
    void store();                   // into the row, when it was changed
    void close();
    void takeFocus() { control->setFocus(); }
    void place();                                  // over its cell, wherever that is now
    bool isBeginning() const { return beginning; } // the edit of the row, for which that may be read again

protected:
    bool eventFilter(QObject *watched, QEvent *event) override;

private:
    struct Choice {
        QString text;
        Variant::Array values = {}; // of the target fields; none: the text is what the field gets
        Variant shown = {};         // of a lookup
    };

    void makeEdit(const TField &field);
    void makeList(const TColumn &column, const TField &field);
    std::vector<Choice> rowsOfLookup(const TField &field) const;
    void change();
    void write();
    bool actOnKey(QKeyEvent &key);

    TRDBGrid &grid;
    const QString fieldName; // the columns may change meanwhile
    QWidget *control = nullptr;
    std::vector<Choice> choices;
    QStringList targets;
    bool beginning = false, changed = false;
};
