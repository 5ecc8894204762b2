#pragma once

#include <QStringList>

// The five sections of workplace factors on the referral form. The collapsing form shows only those that
// occur, and says so of a section without any.
enum class ReferralForm { whole, collapsing };
QStringList factorSections(ReferralForm form);
