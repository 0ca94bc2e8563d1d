import { router, Stack, useLocalSearchParams } from "expo-router";
import { ActivityIndicator, StyleSheet, View } from "react-native";

import { useWayBack } from "../../back-to-services";
import { useWorkResource } from "../use-work-resource";
import { loadWorkLevel, workLevelTitle, workPlace, type WorkPlace } from "../work-level";
import { WorkLevelView } from "./work-level-view";

import { LoadError } from "@/shell/ui/load-error";
import { RetryButton } from "@/shell/ui/retry-button";
import { Screen } from "@/shell/ui/screen";
import { useTheme } from "@/shell/ui/use-theme";

/** The work service as phones show it: one level on each screen, read only. */
export function WorkScreen() {
  const place = workPlace(useLocalSearchParams());
  return <Level key={JSON.stringify(place)} place={place} />;
}

function Level({ place }: { place: WorkPlace }) {
  const { colors } = useTheme();
  const goBack = useWayBack();
  const {
    data: level,
    error,
    reload,
  } = useWorkResource((work, signal) => loadWorkLevel(work, place, signal), "Не получилось открыть Работу");
  return (
    <Screen title={workLevelTitle(level)}>
      <Stack.Screen options={{ title: "Работа" }} />
      <View style={styles.back}>
        <RetryButton label="Назад" onPress={goBack} />
      </View>
      {error !== null ? (
        <LoadError message={error} retrying={false} onRetry={reload} />
      ) : level === null ? (
        <ActivityIndicator accessibilityLabel="Загрузка" color={colors.magenta} style={styles.spinner} />
      ) : (
        <WorkLevelView
          level={level}
          onOpen={(kind, id) => router.push({ pathname: "/work", params: { [kind]: id } })}
        />
      )}
    </Screen>
  );
}

const styles = StyleSheet.create({
  back: { alignItems: "flex-start" },
  spinner: { marginTop: 24 },
});
