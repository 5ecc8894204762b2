#include "hr/qualifications/recruitment_stages.h"

RecruitmentStages::RecruitmentStages() {}
void RecruitmentStages::CountRekrOcena() {}
