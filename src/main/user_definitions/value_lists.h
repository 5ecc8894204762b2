#pragma once

#include <QStringList>

#include <vector>

class TDataSet;

// Users can list the values of a whole number field (COMBOINIT). A row stores the place of its text in that
// list, so a text that goes from the middle would give the rows behind it their neighbours' texts.

// Where each of the former texts is now; -1 for one that has gone. One that stands alone in its place,
// between the same neighbours, has a new wording.
std::vector<int> newPlaces(const QStringList &former, const QStringList &present);

// Before a list is stored: rows of all firms keep their texts. A text that one of them has can't be taken
// away. To be called in allOrNothing.
void keepTextsOfRows(const TDataSet &list);

QStringList valueList(const QString &table, const QString &field);
void renameValueList(const QString &table, const QString &former, const QString &name);
