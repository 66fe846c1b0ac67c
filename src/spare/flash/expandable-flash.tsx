import type { Flash } from '@platform/flash/flash';
import { Btn } from '@ui/buttons/btn';
import { StyledFlash } from '@ui/flash/styled-flash';
import { type ReactNode, useState } from 'react';

/** Shows the first lines of a long notice, and all of it when the user asks for it. */
export function ExpandableFlash<Data>({ flash, children }: { flash: Flash<Data>; children?: ReactNode }) {
  const [isExpanded, setIsExpanded] = useState(false);

  function expand() {
    flash.options.onExpand?.();
    setIsExpanded(true);
  }

  return (
    <StyledFlash flash={flash} actions={!isExpanded && <Btn onClick={expand}>Show more</Btn>}>
      <div className={isExpanded ? undefined : 'line-clamp-2'}>{flash.message}</div>
      {isExpanded && children}
    </StyledFlash>
  );
}
