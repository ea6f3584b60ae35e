#pragma once

#include <memory>

class Company;
class JobList;

// One job for each painted scene of content/pictures: banners, pages of the journal, pictures of the story.
void AddPictureJobs(JobList& jobs, const std::shared_ptr<const Company>& company);
