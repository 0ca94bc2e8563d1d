import { Screen } from "@/shell/ui/screen";

export default function CommunitiesScreen() {
  return <Screen title="Общины" />;
}
