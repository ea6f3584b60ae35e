#pragma once

class JobList;

// Adds the job that looks at all maps together: each can be entered and left, doors lead to free tiles, and everybody,
// every picture and every text that events and tables name exists.
void AddPlacesCheck(JobList& jobs);
