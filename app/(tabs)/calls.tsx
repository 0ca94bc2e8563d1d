import { Screen } from "@/shell/ui/screen";

export default function CallsScreen() {
  return <Screen title="Звонки" />;
}
