import { Screen } from "@/shell/ui/screen";

export default function PeopleScreen() {
  return <Screen title="Люди" />;
}
