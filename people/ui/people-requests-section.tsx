/*
 * Shows incoming and outgoing contact requests as two sections of one list. `useContactRequests`
 * supplies the lists, the running action and the failures, and each row gets its own share of them
 * by request, along with the handlers to respond, cancel or write. Until the first lists are
 * there, a skeleton or a full failure stands in their place; after that an error goes above the
 * sections and leaves them usable.
 */
import { SectionList, StyleSheet, Text, View } from "react-native";

import { requestFailure } from "../contact-request-lists";
import { showRemainingToday } from "../contact-requests";
import type { PeopleRequests } from "../people-api";
import { useContactRequests } from "../use-contact-requests";
import { RequestRow } from "./request-row";

import { PullToRefresh } from "@/platform/pull-to-refresh";
import { Card } from "@/shell/ui/card";
import { ReloadError } from "@/shell/ui/load-error";
import { LoadFailure } from "@/shell/ui/load-failure";
import { PressGuard } from "@/shell/ui/press-guard";
import { RowBoundary } from "@/shell/ui/row-boundary";
import { RequestCardSkeleton } from "@/shell/ui/skeletons";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** Who asks for the member's contacts, and whose the member has asked for. */
export function PeopleRequestsSection({ active }: { active: boolean }) {
  const { colors } = useTheme();
  const requests = useContactRequests({ active });
  const { lists, error, loading, load, busy, failures } = requests;
  // Null means not loaded yet, which is different from two empty lists: those go on to the
  // sections and their "nothing yet" texts.
  if (lists === null) {
    return error === null ? (
      <View style={styles.inset}>
        <RequestCardSkeleton />
      </View>
    ) : (
      <LoadFailure message={error} retrying={loading} onRetry={load} />
    );
  }
  // Whether the rest of the day's requests is worth showing is decided by `showRemainingToday`;
  // the header then prints the number itself.
  const fewLeft = showRemainingToday(lists.remainingToday);
  // The guard stands beside the list, hence the fragment. It gets the incoming ids joined in
  // order, so a request "b" arriving above "a" turns "a" into "b,a", and a mere change of order
  // shows as well. Outgoing requests are left out. The list's header is null unless there is an
  // error or a count to show, so no empty box takes up room at the top.
  return (
    <>
      <SectionList
        sections={sectionsOf(lists)}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <RowBoundary of={item}>
            <RequestRow
              request={item}
              busyAction={busy.get(item.id) ?? null}
              error={requestFailure(item, failures)}
              onRespond={requests.respond}
              onCancel={requests.cancel}
              onWrite={requests.write}
            />
          </RowBoundary>
        )}
        renderSectionHeader={({ section: { title } }) => (
          <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
            {title}
          </Text>
        )}
        renderSectionFooter={({ section: { data, empty } }) =>
          data.length > 0 ? null : (
            <Card>
              <Text style={[styles.text, { color: colors.text1 }]}>{empty}</Text>
            </Card>
          )
        }
        stickySectionHeadersEnabled={false}
        refreshControl={
          <PullToRefresh
            refreshing={requests.refreshing}
            onRefresh={requests.refresh}
            color={colors.magenta}
          />
        }
        contentContainerStyle={styles.list}
        ListHeaderComponent={
          error !== null || fewLeft ? (
            <View style={styles.top}>
              {error === null ? null : <ReloadError message={error} retrying={loading} onRetry={load} />}
              {fewLeft ? (
                <Text style={[styles.text, { color: colors.text1 }]}>
                  Осталось запросов сегодня: {lists.remainingToday}
                </Text>
              ) : null}
            </View>
          ) : null
        }
      />
      {/* A new request moves the others: a press meant for one person must not answer another. */}
      <PressGuard onTop={lists.incoming.map(({ id }) => id).join()} />
    </>
  );
}

/**
 * Both sections are returned even when empty, so their headings stay. An empty `data` draws no
 * rows, and the section's footer then shows `empty` in a card; with at least one request the
 * footer is null.
 */
function sectionsOf({ incoming, outgoing }: PeopleRequests) {
  return [
    { key: "incoming", title: "Входящие", empty: "Входящих запросов пока нет.", data: incoming },
    {
      key: "outgoing",
      title: "Исходящие",
      empty: "Вы пока никому не отправляли запрос контакта.",
      data: outgoing,
    },
  ];
}

const styles = StyleSheet.create({
  inset: { paddingHorizontal: 16, paddingTop: 4 },
  list: { paddingHorizontal: 16, paddingBottom: 24, gap: 12 },
  top: { gap: 12 },
  title: { paddingTop: 4, fontFamily: fonts.bodyBold, fontSize: 17, lineHeight: 24 },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
