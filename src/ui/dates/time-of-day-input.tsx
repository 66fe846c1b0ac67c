import { commitEvents } from '@ui/inputs/commit-events';
import { CONTROL, controlBox } from '@ui/inputs/control-styles';
import { Field } from '@ui/inputs/field';
import type { ClearableProps } from '@ui/inputs/input-props';

/** A time that belongs to no day, as "HH:mm", in the device's own time picker. */
export function TimeOfDayInput(props: ClearableProps<string>) {
  function change(text: string) {
    if (text) props.onChange(text);
    else if (props.isClearable) props.onChange(null);
  }

  return (
    <Field {...props}>
      {(control) => (
        <div className={controlBox(props.size, 'max-w-40')}>
          <input
            {...control}
            {...commitEvents(props.onCommit)}
            type="time"
            className={CONTROL}
            value={props.value?.slice(0, 5) ?? ''}
            onChange={(event) => change(event.target.value)}
          />
        </div>
      )}
    </Field>
  );
}
