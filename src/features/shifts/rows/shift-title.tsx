import type { ReactNode } from 'react';

interface Props {
  start: string;
  status?: ReactNode;
  children: ReactNode;
}

/** A row's first line: the start and the status, each in a column, and then who drives. On a phone that has its own line. */
export function ShiftTitle({ start, status, children }: Props) {
  return (
    <span className="flex flex-wrap items-center gap-x-3 gap-y-1">
      <span className="min-w-16 font-semibold whitespace-nowrap tabular-nums">{start}</span>{' '}
      {status && <span className="flex min-w-21">{status}</span>}{' '}
      <span className="flex min-w-0 flex-wrap gap-x-3 font-normal wrap-anywhere whitespace-normal max-sm:basis-full">
        {children}
      </span>
    </span>
  );
}
