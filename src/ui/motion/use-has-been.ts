import { useState } from 'react';

/** True from the first time that `flag` is. Closed panels use it to load late and yet keep what was typed in them. */
export function useHasBeen(flag: boolean): boolean {
  const [hasBeen, setHasBeen] = useState(flag);
  if (flag && !hasBeen) setHasBeen(true);

  return flag || hasBeen;
}
