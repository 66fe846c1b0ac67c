import type { ReactNode } from 'react';
import { cn } from '../theme/cn';

const COLUMNS = { 1: '', 2: 'lg:grid-cols-2', 3: 'md:grid-cols-2 xl:grid-cols-3' };

interface CardsContainerProps {
  /** The number of columns on a wide screen. A phone always has one. */
  columns?: keyof typeof COLUMNS;
  className?: string;
  children: ReactNode;
}

export function CardsContainer({ columns = 1, className, children }: CardsContainerProps) {
  return (
    <div className={cn('grid grid-cols-1 content-start items-start gap-4', COLUMNS[columns], className)}>
      {children}
    </div>
  );
}
