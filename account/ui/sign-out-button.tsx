import { useState } from "react";

import { useSession } from "@/shell/session/session-context";
import { Button } from "@/shell/ui/button";

export function SignOutButton() {
  const { signOut } = useSession();
  // On a weak connection signing out takes a few seconds.
  const [leaving, setLeaving] = useState(false);
  const leave = () => {
    setLeaving(true);
    void signOut().finally(() => setLeaving(false));
  };
  return <Button label="Выйти" busy={leaving} onPress={leave} />;
}
