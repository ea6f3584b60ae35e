#pragma once

class JobList;

// One job for each painted scene of content/pictures: banners, pages of the journal, pictures of the story.
void AddPictureJobs(JobList& jobs);
