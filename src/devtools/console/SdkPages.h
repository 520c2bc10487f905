#pragma once

// What the SDK's debug panel shows of this game: modules, remote values, adverts, consent, and what the services were
// told. The console's `sdk.panel`, or `sdk.panel Analytics`, opens it. A release build has neither.
class SdkPages {
 public:
  static void Add();
};
