import type { ReactNode } from 'react';

interface Props {
  start: string;
  status?: ReactNode;
  children: ReactNode;
}

/** The first line of a row: start, status and driver. On a phone, the driver has a line of their own. */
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
