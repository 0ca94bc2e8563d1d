import { type ReactNode, useState } from "react";
import { View } from "react-native";

import { PressGuard } from "@/shell/ui/press-guard";
import { useSettled } from "@/shell/use-settled";

type Props = {
  /** Names what stands there now. */
  step: string;
  children: ReactNode;
};

/**
 * For buttons that make way for something else, perhaps for nothing: the second half of a double press must neither hit
 * what comes next nor a row from below that has moved up.
 */
export function SteadyPlace({ step, children }: Props) {
  const [height, setHeight] = useState(0);
  const isSettled = useSettled(step) === step;
  return (
    <View
      onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
      style={{ minHeight: isSettled ? 0 : height }}
    >
      {children}
      <PressGuard onTop={step} />
    </View>
  );
}
