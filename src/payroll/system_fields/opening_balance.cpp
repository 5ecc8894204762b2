#include "payroll/system_fields/opening_balance.h"

#include "personnel/pay_answers/kept_for_position.h"
#include "platform/ado/ado_query.h"
#include "tables/rows_by_sql.h"

using namespace Qt::StringLiterals;

std::shared_ptr<const OpeningBalance> OpeningBalance::of(int employment) {
    static KeptForPosition<int, OpeningBalance> kept;
    return kept.get(employment, [employment] {
        OpeningBalance balance;
        // Few have one, and its row is long.
        const auto id = findValue(
            u"SELECT TOP 1 [X_I] FROM Bo WITH (NOLOCK) WHERE [X_I_HISTORII]=:Employment AND [BZ]=0 ORDER BY [X_I]"_s,
            {{u"Employment"_s, employment}});
        if (!id)
            return balance;
        const auto row =
            selectRows(u"SELECT * FROM Bo WITH (NOLOCK) WHERE [X_I]=:Balance"_s, {{u"Balance"_s, *id}});
        balance.DOCHODY_DO = (*row)[u"DOCHODY_DO"].AsDateTime();
        for (const TField *field : row->Fields())
            if (field->DataType() == TFieldType::Currency)
                balance.amounts.insert(field->FieldName, field->AsCurrency());
        return balance;
    });
}
