import { Stack } from "expo-router";

import { LoadFailure } from "@/shell/ui/load-failure";
import { ProfileForm } from "@/union/profile/ui/profile-form";
import { useProfileEditor } from "@/union/profile/use-profile-editor";
import { UnionNav } from "@/union/ui/union-nav";
import { UnionLoading } from "@/union/ui/union-states";
import { useIncomingPending } from "@/union/use-incoming-pending";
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
            <LoadFailure message={loadError} retrying={false} onRetry={() => void editor.autosave.open()} />
          )}
        </>
      )}
    </>
  );
}
