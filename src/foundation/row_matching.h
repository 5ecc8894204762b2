#pragma once

#include "platform/dataset/dataset.h"

#include <optional>

// Finding rows by key values, as Locate of the table components does. KeyFields are separated by ";", and
// KeyValues then holds an array. A text key is compared with the field's text, any case included when the
// options say so (PLUpperCase); any other key with the field's value.

bool rowMatches(const TDataSet &table, const QString &KeyFields, const Variant &KeyValues,
                TLocateOptions Options);

// The first matching row in the order of the keys, whatever the table's own order and filter. Nothing moves:
// go there with Recordset()->moveToBookmark(), which refuses a row that is filtered out, and Resync().
std::optional<ado::Recordset::Bookmark> findMatchingRow(const TDataSet &table, const QString &KeyFields,
                                                        const Variant &KeyValues, TLocateOptions Options);
