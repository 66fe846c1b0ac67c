import { Link, type LinkProps } from '@core/router/link';
import { keepNumbersWhole } from '../text/whole-numbers';
import { cn } from '../theme/cn';

/** A link to a screen within a line of text. Where it leads nowhere, it does not look like one. */
export function TextLink({ className, children, ...props }: LinkProps) {
  return (
    <Link {...props} className={cn('relative [&[href]]:link', className)}>
      {keepNumbersWhole(children)}
    </Link>
  );
}
