import { Icon } from '@ui/icons/icon';
import { LoadingBar } from '@ui/loading/loading-bar';
import { useTimeout } from '@ui/motion/use-timeout';
import { cn } from '@ui/theme/cn';
import { useState } from 'react';

const MAX_ATTEMPTS = 5;
const WAIT_MS = 1000;

interface ImagePreloaderProps {
  src: string;
  alt: string;
  /** Called when the last attempt has failed. */
  onError?: () => void;
  className?: string;
}

/** Shows an image that the server may still be preparing. It tries up to five times, a second apart. */
export function ImagePreloader(props: ImagePreloaderProps) {
  return <Attempts key={props.src} {...props} />;
}

function Attempts({ src, alt, onError, className }: ImagePreloaderProps) {
  const [failures, setFailures] = useState(0);
  const [phase, setPhase] = useState<'waiting' | 'loading' | 'loaded' | 'failed'>('waiting');

  useTimeout(() => setPhase('loading'), phase === 'waiting' ? WAIT_MS : null);

  function fail() {
    const isLastAttempt = failures + 1 === MAX_ATTEMPTS;

    setFailures(failures + 1);
    setPhase(isLastAttempt ? 'failed' : 'waiting');
    if (isLastAttempt) onError?.();
  }

  if (phase === 'failed') {
    return (
      <span
        className={cn(
          'inline-grid size-24 place-items-center rounded-control bg-sunken text-ink-subtle',
          className,
        )}
      >
        <Icon name="image" size="lg" label={`${alt} could not be loaded`} />
      </span>
    );
  }

  return (
    <>
      {phase !== 'loaded' && <LoadingBar className={cn('size-24 rounded-control', className)} />}
      {phase !== 'waiting' && (
        <img
          src={src}
          alt={alt}
          hidden={phase !== 'loaded'}
          className={className}
          onLoad={() => setPhase('loaded')}
          onError={fail}
        />
      )}
    </>
  );
}
