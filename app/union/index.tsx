import { Stack } from "expo-router";

import { LoadFailure } from "@/shell/ui/load-failure";
import { UnionLoading } from "@/union/ui/union-states";
import { useUnionEntry } from "@/union/use-union-entry";

export default function UnionEntryScreen() {
  const { error, retry } = useUnionEntry();
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Знакомства" }} />
      {error === null ? (
        <UnionLoading label="Открываем Знакомства" />
      ) : (
        <LoadFailure message={error} retrying={false} onRetry={retry} />
      )}
    </>
  );
}
