#pragma once

class JobList;

// Lets every species stand on maps with the jointed body that it has in battles, as tall as
// content/people/creatures.json says.
void AddMapBodyJobs(JobList& jobs);
