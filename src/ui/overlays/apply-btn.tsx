import { type ReactNode, use, useState } from 'react';
import { Btn, type BtnProps } from '../buttons/btn';
import { Entries, EntriesContext } from '../inputs/entries';

/** Acts on the inputs of a dialog or an `ApplyScope`, unless one of them holds text that cannot be read. */
export function ApplyBtn({ onClick, ...props }: Omit<BtnProps, 'onClick'> & { onClick: () => void }) {
  const entries = use(EntriesContext);

  return <Btn {...props} onClick={() => (entries?.check() ?? true) && onClick()} />;
}

/** Ties inputs to their `ApplyBtn` in a panel that is neither a form nor a dialog. */
export function ApplyScope({ children }: { children: ReactNode }) {
  const [entries] = useState(() => new Entries());

  return <EntriesContext value={entries}>{children}</EntriesContext>;
}
