#pragma once

class JobList;

// One job for each map: its picture, its tiles, its events and what people say there.
void AddPlacesJobs(JobList& jobs);
