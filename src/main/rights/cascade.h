#pragma once

#include "main/rights/right_columns.h"
#include "main/rights_components.h"

// From a group's levels to its rights, and from each right down to the rights on the tables that it governs.
// All of it works on the group that is being inserted or edited. Rows of TBRIGHTS are posted at once, and
// stay changed when the edit of the group is cancelled.
class RightsCascade : public virtual RightsComponents {
public:
    void UstawPrawa(); // derives the rights anew, after PLA, KAD, DFN or NAD was changed
    void setRightsOfNewGroup();

    // Sender is the right, Name the table's outward name. The rules are those of rights::Rule.
    void SetLowLevel(const TField &Sender); // all or nothing, in the current row of TbRightsT
    void SetLowLevelN(const TField &Sender, QStringView Name) { cascade(Sender, {Rule::N, Name}); }
    void SetLowLevelNF(const TField &Sender, QStringView Name) { cascade(Sender, {Rule::NF, Name}); }
    void SetLowLevelP(const TField &Sender, QStringView Name) { cascade(Sender, {Rule::P, Name}); }
    void SetLowLevelP1(const TField &Sender, QStringView Name) { cascade(Sender, {Rule::P1, Name}); }
    void SetLowLevelK(const TField &Sender, QStringView Name) { cascade(Sender, {Rule::K, Name}); }
    void SetLowLevelPK(const TField &Sender, QStringView Name) { cascade(Sender, {Rule::PK, Name}); }

protected:
    RightsCascade();

private:
    using Rule = rights::Rule;

    void rightChanged(const TField &right, const rights::Column &column);
    void cascade(const TField &right, rights::Cascade step);
};
