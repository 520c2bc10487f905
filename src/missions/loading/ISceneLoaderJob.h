#pragma once

// Something that is done between two scenes, such as showing an advert. It must always finish: the next scene waits.
class ISceneLoaderJob {
 public:
  virtual ~ISceneLoaderJob() = default;
  virtual bool IsRun() const = 0;
  virtual bool IsFinish() const = 0;
  virtual void StartJob() = 0;
  virtual void CancelJob() = 0;
};
