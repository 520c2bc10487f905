/*
 * Turns new entries of the match's kill log into text rows that slide in from below, stay and
 * fade. Each frame it follows a change of manager, reads what is new, lays the rows out again if
 * the root's size, the font size or the spacing has changed, limits their number and animates
 * them. _rows runs from oldest to newest, and _lastRead marks how far the log has been read.
 * LayOut has to come before Retarget, which stacks the rows by their heights.
 */
#include "teammatch/ui/PVPKillLogUI.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "teammatch/manager/MatchDeaths.h"

using engine::SmoothStep;

void PVPKillLogUI::OnValidate() {
  MaximumEntries = std::max(MaximumEntries, 1);
  DisplayDuration = std::max(DisplayDuration, 0.1f);
  FontSize = std::max(FontSize, 1.f);
  RowSpacing = std::max(RowSpacing, 0.f);
  // Animate divides by these, so they may not be zero.
  for (float* duration : {&FadeInDuration, &FadeOutDuration, &MoveDuration}) *duration = std::max(*duration, 0.01f);
}

void PVPKillLogUI::BindManager() {
  if (!Manager) Manager = Scenes::FindFirst<PVPmanager>();
  if (_boundManager == Manager) return;
  _boundManager = Manager;
  // The new manager's log is read from its beginning.
  _lastRead = nullptr;
  RemoveAll();
}

void PVPKillLogUI::OnFrame() {
  BindManager();
  ReadNewEntries();
  if (!_rows.empty() && _layout != CurrentLayout()) {
    for (Row& row : _rows) LayOut(row);
    Retarget();
  }
  Limit();
  Animate();
}

void PVPKillLogUI::ReadNewEntries() {
  if (!_boundManager || !EntryTemplate || !EntriesRoot) return;
  const auto& log = _boundManager->Deaths->KillLog();
  if (log.empty()) _lastRead = nullptr;
  if (log.empty() || log.back() == _lastRead) return;
  // Back to the entry read last; if the log no longer holds it, next reaches 0 and every entry is
  // looked at.
  size_t next = log.size();
  while (next > 0 && log[next - 1] != _lastRead) --next;
  _lastRead = log.back();
  for (; next < log.size(); ++next)
    if (log[next]->Time + double(FadeInDuration + DisplayDuration + FadeOutDuration) > Clock::Real())
      ShowKill(*log[next]);
}

void PVPKillLogUI::ShowKill(const MatchDeaths::KillLogEntry& entry) {
  engine::Text* text = Object::Instantiate(EntryTemplate.Get(), EntriesRoot->Self());
  text->Rich = text->Wrap = text->TakesTouches = text->AutoSize = false;
  text->Ellipsis = true;
  text->Color = entry.Headshot ? HeadshotColor : KillColor;
  const std::string& victim = entry.VictimName;
  if (entry.KillerName.empty()) text->SetText(victim + (entry.Headshot ? " died  [HS]" : " died"));
  else text->SetText(entry.KillerName + (entry.Headshot ? "  [HS]  " : "  >  ") + victim);

  Row row;
  row.Text = text;
  // Counted from the entry's own time, not from its reading, so a row made late still leaves on
  // time.
  row.Born = entry.Time;
  row.Group = text->Get<engine::CanvasGroup>();
  if (!row.Group) row.Group = text->Self()->Add<engine::CanvasGroup>();
  row.Group->Alpha = 0;
  row.Group->Interactable = row.Group->BlocksTouches = false;
  LayOut(row);
  // For a root 200 high, a row of 30 and a spacing of 4 it starts at -219, its top edge 4 below
  // the root; Retarget then sends it to -185, on the root's bottom.
  text->Area()->SetAnchoredPosition({0, -row.Height / 2 - EntriesRoot->Height() - RowSpacing});  // it comes from below
  text->Self()->SetActive(true);
  _rows.push_back(row);
  Limit();
  Retarget();
}

PVPKillLogUI::Layout PVPKillLogUI::CurrentLayout() const {
  return {EntriesRoot->Width(), EntriesRoot->Height(), FontSize, RowSpacing};
}

void PVPKillLogUI::LayOut(Row& row) const {
  if (!row.Text) return;
  row.Text->FontSize = FontSize;
  const float width = std::max(EntriesRoot->Width(), 1.f);
  row.Height = std::max(row.Text->PreferredHeight(width), FontSize * 1.25f) + 8;
  engine::RectTransform* area = row.Text->Area();
  area->SetAnchors({1, 1}, {1, 1});
  area->SetPivot({1, 0.5f});
  area->SetSizeDelta({width, row.Height});
}

void PVPKillLogUI::Retarget() {
  _layout = CurrentLayout();
  // The newest lies at the bottom, older ones above; each moves from where it is now, so a move
  // cut short doesn't jump.
  float y = -_layout.Height;
  for (auto row = _rows.rbegin(); row != _rows.rend(); ++row) {
    if (!row->Text) continue;
    row->MoveFrom = row->Text->Area()->AnchoredPosition();
    row->MoveTo = {0, y + row->Height / 2};
    row->MoveStart = Clock::Real();
    y += row->Height + RowSpacing;
  }
}

void PVPKillLogUI::Limit() {
  auto stays = [](const Row& row) { return row.FadeStart == INFINITY; };
  // Rows already fading don't count, so a few more may be seen for a moment. Each turn gives the
  // oldest staying row a FadeStart, so the next turn finds another.
  for (auto surplus = std::count_if(_rows.begin(), _rows.end(), stays) - MaximumEntries; surplus > 0; --surplus) {
    Row& oldest = *std::find_if(_rows.begin(), _rows.end(), stays);
    oldest.FadeStart = Clock::Real();
    oldest.FadeStartAlpha = oldest.Group ? oldest.Group->Alpha : 0;
  }
}

void PVPKillLogUI::Animate() {
  const double now = Clock::Real();
  auto share = [&](double since, float duration) { return SmoothStep(float((now - since) / double(duration))); };
  const size_t before = _rows.size();
  std::erase_if(_rows, [&](Row& row) {
    const double displayEnd = row.Born + double(FadeInDuration + DisplayDuration);
    // The end is counted from the ordinary fade or from one forced by Limit, whichever starts
    // first.
    if (row.Text && std::min(displayEnd, row.FadeStart) + double(FadeOutDuration) > now) {
      // The lower of the two fades wins; the forced one starts from the alpha the row had then, so
      // it doesn't jump.
      row.Group->Alpha = std::min(share(row.Born, FadeInDuration) * (1 - share(displayEnd, FadeOutDuration)),
                                  row.FadeStartAlpha * (1 - share(row.FadeStart, FadeOutDuration)));
      row.Text->Area()->SetAnchoredPosition(engine::Lerp(row.MoveFrom, row.MoveTo, share(row.MoveStart, MoveDuration)));
      return false;
    }
    if (row.Text) Object::Destroy(row.Text->Self());
    return true;
  });
  if (_rows.size() != before) Retarget();
}

void PVPKillLogUI::RemoveAll() {
  for (Row& row : _rows)
    if (row.Text) {
      // Hidden first, whether or not Destroy acts at once.
      row.Text->Self()->SetActive(false);
      Object::Destroy(row.Text->Self());
    }
  _rows.clear();
}

void PVPKillLogUI::Describe(Type<PVPKillLogUI>& type) {
#define FIELD(name) type.Field(#name, &PVPKillLogUI::name)
  FIELD(Manager);
  FIELD(EntriesRoot);
  FIELD(EntryTemplate);
  FIELD(MaximumEntries);
  FIELD(DisplayDuration);
  FIELD(FontSize);
  FIELD(RowSpacing);
  FIELD(KillColor);
  FIELD(HeadshotColor);
  FIELD(FadeInDuration);
  FIELD(FadeOutDuration);
  FIELD(MoveDuration);
#undef FIELD
}
