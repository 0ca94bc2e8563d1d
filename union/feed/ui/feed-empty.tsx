/*
 * Turns the current filters into an explanation and the buttons that could bring candidates back.
 * The decision is made by emptyStateActions; this component words it and passes taps on to its
 * caller, which changes the filters.
 */
import { UnionButton } from "../../ui/union-button";
import { UnionEmpty } from "../../ui/union-states";
import type { RecommendationFilters } from "../../union-api";
import { countNarrowingFilters, emptyStateActions, showsDecided } from "../feed";

type Props = {
  filters: RecommendationFilters;
  /** So many would be found with those who were seen already. */
  viewedMatchCount: number;
  onShowViewed: () => void;
  onReset: () => void;
  onShowEveryone: () => void;
};

/** Nobody was found: what might help stands below. */
export function FeedEmpty({ filters, viewedMatchCount, onShowViewed, onReset, onShowEveryone }: Props) {
  // showsDecided is true for `showAll` as well, so a feed of everyone doesn't offer the seen ones
  // again. With no narrowing filter either, nothing helps, and the text asks the member to come
  // back later.
  const { viewedToShow, canResetFilters, nothingHelps } = emptyStateActions({
    narrowingFilterCount: countNarrowingFilters(filters),
    includeSwiped: showsDecided(filters),
    viewedMatchCount,
  });
  // The number on the first button is what the portal counted with seen candidates included. Both
  // other buttons depend on a narrowing filter.
  return (
    <UnionEmpty
      text={
        nothingHelps
          ? "Вы посмотрели всех, кто сейчас подходит. Новые анкеты появятся — загляните позже."
          : "Сейчас подходящих анкет нет."
      }
    >
      {viewedToShow === null ? null : (
        <UnionButton label={`Показать уже отсмотренных (${viewedToShow})`} onPress={onShowViewed} />
      )}
      {canResetFilters ? (
        <>
          <UnionButton kind="secondary" label="Сбросить фильтры" onPress={onReset} />
          <UnionButton kind="secondary" label="Показать вообще всех" onPress={onShowEveryone} />
        </>
      ) : null}
    </UnionEmpty>
  );
}
