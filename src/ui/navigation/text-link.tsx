import { Link, type LinkProps } from '@core/router/link';
import { keepNumbersWhole } from '../text/whole-numbers';
import { cn } from '../theme/cn';

/** A link to a screen within a text. If no screen has its route, it looks like plain text. */
export function TextLink({ className, children, ...props }: LinkProps) {
  return (
    <Link {...props} className={cn('relative [&[href]]:link', className)}>
      {keepNumbersWhole(children)}
    </Link>
  );
}
