import { use } from 'react';
import { Btn, type BtnProps } from '../buttons/btn';
import { EntriesContext } from '../inputs/entries';

/** Acts on the inputs of a dialog that has no form, unless one of them holds text that cannot be read. */
export function ApplyBtn({ onClick, ...props }: Omit<BtnProps, 'onClick'> & { onClick: () => void }) {
  const entries = use(EntriesContext);

  return <Btn {...props} onClick={() => (entries?.check() ?? true) && onClick()} />;
}
