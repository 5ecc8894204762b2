#include "hr/registers/approval_stamp.h"
#include "hr/administration_module.h"
#include "personnel/staff.h"

using namespace Qt::StringLiterals;

namespace {

class ApprovalStamp : public Staff {
protected:
    static QString approver() {
        const ModuleTable card = BDM->KartSzkolenT;
        card->Reopen();
        card->Insert();
        stampApproval(*card);
        const QString name = card[u"Zatwierdzil_wniosek"].AsString();
        card->Cancel();
        return name;
    }
};

TEST_F(ApprovalStamp, NamesThePersonAndElseTheLogin) {
    hire();
    ExecQuery(u"UPDATE USERS SET Nazwisko='Wilk', Imie='Ewa'"_s, true, 60);
    EXPECT_EQ(approver(), u"Wilk Ewa");
    ExecQuery(u"UPDATE USERS SET Nazwisko=''"_s, true, 60);
    EXPECT_EQ(approver(), u"ADMIN");
}

} // namespace
