#pragma once

#include "documents/catalogue/built_in_document.h"

// Where in the firm the employee works: the branch, department, team and position of his employment.

std::vector<DocumentContent::Tag> withPlaceOfWork(std::vector<DocumentContent::Tag> own = {});
void setPlaceOfWork(BuiltInDocument &document);
