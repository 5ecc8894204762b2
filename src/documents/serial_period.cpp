#include "documents/serial_period.h"

#include "documents/print_options.h"

SerialPeriod serialPeriod() {
    static constexpr PrintOption<SerialPeriod> options[] = {{u"SeryjneOd", &SerialPeriod::SeryjneOd},
                                                            {u"SeryjneDo", &SerialPeriod::SeryjneDo}};
    return chosenOptions<SerialPeriod>(options);
}
