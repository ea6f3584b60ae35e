#pragma once

#include <memory>

class Company;
class JobList;

// The pictures of set pieces, weather and the story: one job for each file of content/paintings, which its README
// explains.
void AddPaintingJobs(JobList& jobs, const std::shared_ptr<const Company>& company);
