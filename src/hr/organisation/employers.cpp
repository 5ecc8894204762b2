#include "hr/organisation/employers.h"

using namespace Qt::StringLiterals;

bool Employers::PracodawcaAPT(int IPrac) {
    return IPrac != 0 && LkPracodawcyT->Lookup(u"X_I"_s, IPrac, u"APT"_s, true).toBool();
}
