#pragma once

#include "main/main_components.h"

// The people who run the firm on which FirmT stands, and the members of their families who are insured with
// them.
class Owners : public virtual MainComponents {
public:
    Owners();

    // Puts OwnerT on the first who is the owner, not a co-owner or helper; on the last when there is none.
    void FindRealOwner();
    // A natural person's firm has its owner's tax number. Its digits are always ten characters.
    QString GetFirmOrOwnerNIP(bool ShowOnlyDigits);

    // Of the owner on whom OwnerT stands.
    int WiekWlasc(TDateTime ADate, int Mode) const; // the modes of ageOn
    QString SetFCaption(const QString &ACaption) const;

private:
    QString nameOfOwner() const;
    void bindOwnerFields();
    void bindFamily();

    void OwnerTBeforeOpen();
    void OwnerTAfterOpen();
    void OwnerTNewRecord();
    void OwnerTAfterPost();
    void OwnerTBeforeDelete();

    void DzieciOwnTBeforeOpen();
    void DzieciOwnTNewRecord();
};
