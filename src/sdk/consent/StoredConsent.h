#pragma once

// What the player allows, by the answer that the consent platform has stored. All is true where he needn't be asked.
// Without an answer that can be read, only AnalyticsStorage is false, and only where it is known that he must be.
struct StoredConsent {
  bool IsAnswer = false;  // he has given one, and it can be read
  bool AnalyticsStorage = true, AdStorage = true, AdUserData = true, AdPersonalization = true;

  static StoredConsent Read();
  bool IsWholeAnswer() const { return IsAnswer && AnalyticsStorage && AdStorage && AdUserData && AdPersonalization; }
};
