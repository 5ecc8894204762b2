#pragma once

#include "hr/transfers/firm_accounts.h"
#include "hr/transfers/joined_transfers.h"
#include "hr/transfers_components.h"

enum ptOps { ptPrint, ptExport };

// Lists of transfers for printing and export, in which transfers to one recipient are joined.
class TransferLists : public virtual TransfersComponents {
public:
    TransferLists();

    int ChosenBank = 0; // X_I of a bank to which alone the listed transfers go; 0: to all

    // The transfers from one of the firm's accounts on a day, of one kind or (0) of all. The answer is one of
    // the module's tables, and holds the list until the next one is prepared; TmpT tells by its marks whom
    // the joined transfers pay. None when the user breaks off.
    RADOTable *PrepareTmpT(TDateTime CurrentDate, int CurrentRachunek, int CurrentRodzaj, ptOps _ptMode,
                           bool SelectedOnly);

private:
    struct Request {
        TDateTime day = 0;
        FirmAccount account;
        int kind = 0, bank = 0, user = 0;
        ptOps mode = ptPrint;
        int timesRead = 0; // the transfers, which other users change as well

        bool operator==(const Request &) const = default;
    };

    bool prepare(const Request &request, bool selectedOnly);
    std::vector<ListedTransfer> chosenTransfers(const Request &request, bool selectedOnly);
    bool write(RADOTable &table, const std::vector<ListedTransfer> &list, const QString &step);

    Request prepared;
    RADOTable *PrepareTmpTLastResult = nullptr;
};
