import { observer } from 'mobx-react-lite';
import { type ReactNode, use, useState } from 'react';
import { Btn, type BtnProps } from '../buttons/btn';
import { Entries, EntriesContext } from '../inputs/entries';

/** A button that uses the inputs of a dialog or an `ApplyScope`. It does nothing while one of them cannot be read. */
export const ApplyBtn = observer(function ApplyBtn({
  onClick,
  isDisabled,
  ...props
}: Omit<BtnProps, 'onClick'> & { onClick: () => void }) {
  const entries = use(EntriesContext);

  return (
    <Btn
      {...props}
      // A field reports a typed time only when the user leaves it. If that is by a press on this button, the button must not be
      // disabled, or it would miss the press.
      isDisabled={isDisabled && !entries?.isAwaitingText}
      onClick={() => (entries?.check() ?? true) && onClick()}
    />
  );
});

/** Put this around inputs and their `ApplyBtn` if they are neither in a form nor in a dialog. */
export function ApplyScope({ children }: { children: ReactNode }) {
  const [entries] = useState(() => new Entries());

  return <EntriesContext value={entries}>{children}</EntriesContext>;
}
