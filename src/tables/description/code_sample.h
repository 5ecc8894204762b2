#pragma once

#include "foundation/rx_memory_data.h"

// Only a field's handler knows the texts of its codes, so it is shown one number after the other: in the
// field X_S of a table in memory.
class CodeSample {
public:
    CodeSample(TRxMemoryData &scratch, const TField &field) : scratch(scratch), sample(scratch[u"X_S"]) {
        scratch.Open();
        scratch.Append();
        sample.OnGetText = field.OnGetText;
    }
    CodeSample(const CodeSample &) = delete;
    ~CodeSample() {
        sample.OnGetText = nullptr;
        scratch.Cancel();
        scratch.Close();
    }

    // None when the handler fails.
    std::optional<QString> textOf(int code) const {
        try {
            sample.SetAsInteger(code);
            return sample.DisplayText();
        } catch (const Exception &) {
            return std::nullopt;
        }
    }

private:
    TRxMemoryData &scratch;
    TField &sample;
};
