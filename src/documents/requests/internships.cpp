// A graduate's internship: its agreement, the end of it, and the certificate. What they print are common tags
// of the current row of "UMOWY O PRAKTYKĘ ABSOLWENCKĄ".

#include "benefits/benefits_module.h"
#include "documents/catalogue/built_in_document.h"

namespace {

void goToIntern(BuiltInDocument &) { goToEmployeeOf(*ZDM->PraktAbsT); }

const DocumentContent::Registration internship{{.document = 137, .prepare = goToIntern}};
const DocumentContent::Registration endOfInternship{{.document = 138, .prepare = goToIntern}};
const DocumentContent::Registration internshipCertificate{{.document = 139, .prepare = goToIntern}};

} // namespace
