import { safeHref } from '@lib/links/safe-href';

interface Props {
  /** The spoken text, which the page shows too. */
  label: string;
  address: string | null | undefined;
  autoPlay?: boolean;
  onEnded?: () => void;
}

/** Plays a text that is read aloud. Without a safe address, it shows nothing. */
export function Recording({ label, address, autoPlay, onEnded }: Props) {
  const href = safeHref(address);
  if (!href) return null;

  return (
    // oxlint-disable-next-line jsx-a11y/media-has-caption -- the text that is read stands beside it
    <audio
      controls
      aria-label={`${label}, read aloud`}
      src={href}
      autoPlay={autoPlay}
      onEnded={onEnded}
      className="relative h-10 w-full max-w-xs"
    />
  );
}
