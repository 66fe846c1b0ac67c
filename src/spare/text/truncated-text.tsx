import { cn } from '@ui/theme/cn';
import { useState } from 'react';
import { ToggleButton } from 'react-aria-components';

/** Shows a text in one short line until the user presses it. `minWidth` is the width of that line, in steps of 4 px. */
export function TruncatedText({ minWidth, children }: { minWidth?: number; children: string }) {
  const [isWhole, setIsWhole] = useState(false);

  return (
    <ToggleButton
      isSelected={isWhole}
      onChange={setIsWhole}
      style={{ maxWidth: isWhole ? undefined : `${(minWidth || 24) / 4}rem` }}
      className={cn('relative cursor-pointer rounded-xs text-left align-bottom', !isWhole && 'truncate')}
    >
      {children}
    </ToggleButton>
  );
}
