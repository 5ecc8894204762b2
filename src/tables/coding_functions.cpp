#include "tables/coding_functions.h"

#include "foundation/stored_proc.h"

namespace {

constexpr struct {
    QStringView name, script;
} codingFunctions[] = {
    {u"fn_Ord", uR"(CREATE FUNCTION dbo.fn_Ord (@c char(1)) RETURNS int AS
BEGIN
  RETURN ASCII(@c)
END)"},
    // A byte less a shift and a byte of the key is never below -512.
    {u"fn_Byte", uR"(CREATE FUNCTION dbo.fn_Byte (@i int) RETURNS int AS
BEGIN
  RETURN CASE WHEN @i < -256 THEN @i + 512 WHEN @i < 0 THEN @i + 256 ELSE @i END
END)"},
};

} // namespace

void addCodingFunctions(RFunc &functions) {
    for (const auto &[name, script] : codingFunctions)
        for (const bool bin : {false, true}) {
            const int index = functions.AddFunc(name.toString(), bin);
            functions.entries[size_t(index)].SQL = script.toString().split(u'\n');
        }
}
