import { Stack, useLocalSearchParams } from "expo-router";
import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { personStep } from "@/people/person-card";
import { createStatusApi } from "@/people/statuses/statuses-api";
import { useStatusViewer } from "@/people/statuses/ui/use-status-viewer";
import { useStatusesOf } from "@/people/statuses/use-statuses-of";
import { PersonAbout } from "@/people/ui/person-about";
import { PersonContactCard } from "@/people/ui/person-contact-card";
import { PersonHeading } from "@/people/ui/person-heading";
import { usePerson } from "@/people/use-person";
import { useSession } from "@/shell/session/session-context";
import { PersonKeyboardAwareScroll } from "@/shell/ui/keyboard";
import { LoadFailure } from "@/shell/ui/load-failure";
import { PersonCardSkeleton } from "@/shell/ui/skeletons";

export default function PersonScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <PersonPage key={id} id={id} />;
}

function PersonPage({ id }: { id: string }) {
  const { bottom } = useSafeAreaInsets();
  const { api, user } = useSession();
  const [statusApi] = useState(() => createStatusApi(api));
  const { person, own, error, loading, load, checking, request, remainingToday, sendRequest } = usePerson(id);
  const { author, reload } = useStatusesOf(statusApi, id, { afterFailure: "drop" });
  const { open, viewer } = useStatusViewer({ statusApi, viewerId: user?.id ?? "", onChanged: reload });

  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: person?.name ?? "Люди" }} />
      {person ? (
        <PersonKeyboardAwareScroll
          bottomOffset={160}
          contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}
        >
          <PersonHeading
            person={person}
            own={own}
            author={author}
            onOpenStatuses={(shown) => open([shown])}
          />
          <PersonAbout person={person} />
          <PersonContactCard
            person={person}
            step={personStep({ own, checking, contacts: person.contacts, request })}
            remainingToday={remainingToday}
            onSendRequest={sendRequest}
          />
        </PersonKeyboardAwareScroll>
      ) : error === null ? (
        <View style={styles.content}>
          <PersonCardSkeleton />
        </View>
      ) : (
        <LoadFailure message={error} retrying={loading} onRetry={load} />
      )}
      {viewer}
    </>
  );
}

const styles = StyleSheet.create({ content: { paddingHorizontal: 16, paddingTop: 16, gap: 20 } });
