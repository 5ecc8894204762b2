#pragma once

#include <QString>

class BuiltInDocument;
class RADOTable;
class TField;

// How forms name the document of somebody who has no PESEL: "Dowód osobisty, ABC123456". Nothing for those
// who have one. Person: a row of personal data.
QString IdentityDocumentText(const RADOTable &person);

void setHealthFundLogo(BuiltInDocument &document);
void setLackOfPesel(BuiltInDocument &document, const TField &pesel);
