import { cn } from '../theme/cn';
import { LoadingBar } from './loading-bar';

const WIDTHS = ['w-48', 'w-64', 'w-40', 'w-56'];

interface LoadingRowsProps {
  count?: number;
  /** With "list", it looks like titles with subtitles. With "details", it looks like labels with values. */
  shape?: 'list' | 'details';
}

/** Shows grey bars while a list or the rows of a card load. */
export function LoadingRows({ count = 4, shape = 'list' }: LoadingRowsProps) {
  return (
    <output aria-label="Loading" data-loading className="block divide-y">
      {Array.from({ length: count }, (_, index) => (
        <span
          key={index}
          className={cn(
            'flex px-gutter',
            shape === 'list' ? 'h-16 flex-col justify-center gap-2.5' : 'h-11 items-center gap-[12%]',
          )}
        >
          {shape === 'details' && <LoadingBar className="w-20 shrink-0" />}
          <LoadingBar className={WIDTHS[index % WIDTHS.length]} />
          {shape === 'list' && <LoadingBar className="h-2.5 w-28" />}
        </span>
      ))}
    </output>
  );
}
