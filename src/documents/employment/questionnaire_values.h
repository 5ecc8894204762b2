#pragma once

#include "documents/catalogue/built_in_document.h"

// What every filled questionnaire takes from the personal data, beside the common tags.

std::vector<DocumentContent::Tag> questionnaireTags(std::initializer_list<DocumentContent::Tag> more = {});
void setPhoto(BuiltInDocument &document);
// That the answers agree with the identity card or else the passport: "pkt.1 i 2".
void setIdentityStatement(BuiltInDocument &document, QStringView points, const TagText &withoutEither);

QString statementToComplete(); // by hand
