import { cn } from '@ui/theme/cn';
import { useState } from 'react';
import { ToggleButton } from 'react-aria-components';

/** One short line until it is pressed. `minWidth` is its width while cut, in steps of 4 px. */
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
