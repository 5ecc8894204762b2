#pragma once

namespace RApi {

// Personal data and addresses are those of the current candidate, or of the current employee again.
void PrepareRekrutDetails(bool prepare);

} // namespace RApi
