import { Link } from '@core/router/link';
import type { LinkTarget } from '@core/router/link-target';
import { useLink } from '@core/router/use-link';
import { observer } from 'mobx-react-lite';
import { type BtnLook, useBtnLook } from './btn-look';

/** A button that opens a screen. If no screen has this route, the button is left out. */
export const BtnLinkTo = observer(function BtnLinkTo({
  to,
  params,
  query,
  replace,
  'aria-label': label,
  onClick,
  ...look
}: BtnLook & LinkTarget & { 'aria-label'?: string; onClick?: () => void }) {
  const target = { to, params, query, replace };
  const { className, content } = useBtnLook(look);

  if (!useLink(target)) return null;

  return (
    <Link {...target} aria-label={label} title={label} className={className} onClick={onClick}>
      {content}
    </Link>
  );
});
