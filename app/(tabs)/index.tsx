import { Screen } from "@/shell/ui/screen";

export default function ChatsScreen() {
  return <Screen title="Чаты" />;
}
