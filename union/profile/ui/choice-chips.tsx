import type { LabelledOption } from "../../labels";
import { FieldLabel } from "./field-label";

import { OptionChips } from "@/shell/ui/option-chips";

type Props<Value extends string> = {
  label: string;
  hint?: string | null;
  options: readonly LabelledOption<Value>[];
  /** One that no option has leaves every chip unselected. */
  value: NoInfer<Value> | null;
} & (
  | { allowEmpty?: true; onChange: (value: Value | null) => void }
  /** The selected chip can't be taken back. */
  | { allowEmpty: false; onChange: (value: Value) => void }
);

/** One answer of a few. Pressed again, it is taken back. */
export function ChoiceChips<Value extends string>(props: Props<Value>) {
  const { label, hint, options, value } = props;

  function choose(next: Value) {
    if (props.allowEmpty === false) props.onChange(next);
    else props.onChange(next === value ? null : next);
  }

  return (
    <OptionChips
      label={label}
      heading={<FieldLabel label={label} hint={hint} />}
      options={options}
      value={value}
      onChange={choose}
      fill="bg1"
    />
  );
}
