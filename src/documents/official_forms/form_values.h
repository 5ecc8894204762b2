#pragma once

#include <QString>

class BuiltInDocument;
class RADOTable;
class TField;

// How forms name the document of somebody who has no PESEL: "Dowód osobisty, ABC123456". Nothing for those
// who have one. Person: a row of personal data.
QString IdentityDocumentText(const RADOTable &person);

// Asterisks in place of a column that the user may not read, as the common tags show it.
QString asUserMaySee(const TField &field, QString value);

void setHealthFundLogo(BuiltInDocument &document);
void setLackOfPesel(BuiltInDocument &document, const TField &pesel);
