#pragma once

#include <QString>

#include <vector>

class RADOTable;
class TField;

// The fields whose values ParseUserObject would put into the text. Tables that the text names are opened.
std::vector<const TField *> fieldsReferredTo(RADOTable &table, const QString &text);

// As people read it: amounts with separated thousands, dates as dd-mm-yyyy, codes by their texts. Nothing for
// texts and pictures.
QString shownText(const TField &field);
