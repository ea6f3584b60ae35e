#pragma once

#include <string>

class JobList;

// Adds the job that paints a map. It has a file of its own, since painting takes long: nothing else that changes about
// maps makes it begin anew.
void AddMapPictureJob(JobList& jobs, const std::string& number);
