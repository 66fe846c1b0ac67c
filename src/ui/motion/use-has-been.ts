import { useState } from 'react';

/** Returns true once `flag` has been true. A panel can then load when it first opens, and keep what was typed after it closes. */
export function useHasBeen(flag: boolean): boolean {
  const [hasBeen, setHasBeen] = useState(flag);
  if (flag && !hasBeen) setHasBeen(true);

  return flag || hasBeen;
}
