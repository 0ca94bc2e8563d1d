import { Button } from "@/shell/ui/button";

type Props = { label: string; hint: string; onPress: () => void };

/** One of the small buttons beside the title of a section. */
export function HeadButton(props: Props) {
  return <Button {...props} fontSize={13} />;
}
