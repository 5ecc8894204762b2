#include "payroll/components/renamed_component.h"

#include "main/user_definitions/renamed_user_field.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

QString inTag(QString name) { return name.replace(u' ', u'_'); }

} // namespace

// "#SKL_Premia#", or in a condition "#IF SKL_Premia>SKL_Inna_premia#". The categories are those that have a
// tag for each component.
void followNewComponentName(const QString &former, const QString &name, bool common) {
    const QRegularExpression tag(u"(?<=[#=><! ](?:SKL|UPW|UPZ|ZSW|DNL)_)%1(?=[#=><!])"_s.arg(
        QRegularExpression::escape(inTag(former))));
    changeTemplates(u'_' + inTag(former), common,
                    [&](QString text) { return text.replace(tag, inTag(name)); });
}
