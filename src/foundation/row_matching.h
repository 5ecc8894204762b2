#pragma once

#include "platform/dataset/dataset.h"

#include <optional>

// Finding rows by key values, as Locate of the table components does. KeyFields are separated by ";", and
// KeyValues then holds an array. A text key is compared with the field's text, any case included when the
// options say so (PLUpperCase); any other key with the field's value.

bool rowMatches(const TDataSet &table, const QString &KeyFields, const Variant &KeyValues,
                TLocateOptions Options);

// The condition that a field has this value, for the filter of a dataset: "(NAZWA='KOW')", partial "(NAZWA
// like 'KOW*')".
QString GetFilterStr(const TField &field, const Variant &value, bool partial);

// Some row has these keys as the server compares them, in any letter case and whatever the table's filter.
bool hasCandidateRow(const TDataSet &table, const QString &KeyFields, const Variant &KeyValues,
                     TLocateOptions Options);

// The first matching row that the table shows, in the order of the keys whatever the table's own. Nothing
// moves: go there with Recordset()->moveToBookmark() and Resync().
std::optional<ado::Recordset::Bookmark> findMatchingRow(TDataSet &table, const QString &KeyFields,
                                                        const Variant &KeyValues, TLocateOptions Options);
