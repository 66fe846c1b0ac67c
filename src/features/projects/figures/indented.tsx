import type { ReactNode } from 'react';

const REM_PER_LEVEL = 0.875;

/** A name in a table, indented by its level in the tree. */
export function Indented({ depth, children }: { depth: number; children: ReactNode }) {
  return (
    <div
      className="min-w-24 whitespace-normal wrap-anywhere"
      style={{ paddingLeft: `${depth * REM_PER_LEVEL}rem` }}
    >
      {children}
    </div>
  );
}
