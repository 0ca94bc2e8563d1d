import { Stack } from "expo-router";

import { ProfileForm } from "@/components/union/profile-form";
import { UnionNav } from "@/components/union/union-nav";
import { UnionLoadFailed, UnionLoading } from "@/components/union/union-states";
import { useIncomingPending } from "@/union/use-incoming-pending";
import { useProfileEditor } from "@/union/use-profile-editor";
import { useUnionApi } from "@/union/use-union-api";

export default function UnionProfileScreen() {
  const unionApi = useUnionApi();
  const incomingPending = useIncomingPending(unionApi);
  const { profile, loadError, ...editor } = useProfileEditor();
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Моя анкета" }} />
      {profile ? (
        <ProfileForm {...editor} profile={profile} unionApi={unionApi} incomingPending={incomingPending} />
      ) : (
        <>
          <UnionNav active="profile" incomingPending={incomingPending} />
          {loadError === null ? (
            <UnionLoading label="Загружаем анкету" />
          ) : (
            <UnionLoadFailed message={loadError} onRetry={() => void editor.autosave.open()} />
          )}
        </>
      )}
    </>
  );
}
