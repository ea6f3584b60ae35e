#pragma once

#include <memory>

class Company;
class JobList;

// One job for each battle backdrop of content/backgrounds: its layers "sky", "ground" and "cover".
void AddBackdropJobs(JobList& jobs, const std::shared_ptr<const Company>& company);
