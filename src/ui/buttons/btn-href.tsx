import { OutsideLink } from '../navigation/outside-link';
import { type BtnLook, useBtnLook } from './btn-look';

/** A button that leads to a web, mail or phone address. */
export function BtnHref({
  href,
  'aria-label': label,
  ...look
}: BtnLook & { href: string; 'aria-label'?: string }) {
  const { className, content } = useBtnLook(look);

  return (
    <OutsideLink href={href} aria-label={label} className={className}>
      {content}
    </OutsideLink>
  );
}
