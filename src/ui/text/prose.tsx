import { useApp } from '@core/services/use-service';
import { hidesImages, type ImageSources } from '@lib/markup/outside-images';
import type { Maybe } from '@lib/values/presence';
import { Configuration } from '@platform/configuration/configuration';
import { ownOrigins } from '@platform/configuration/own-origins';
import { useMemo, useState } from 'react';
import { Btn } from '../buttons/btn';
import { cn } from '../theme/cn';

/** From where a text's images may load: only from our own hosts, until the reader asks for all images of this very text. */
export function useImageChoice(text: Maybe<string>) {
  const app = useApp();
  const [choice, setChoice] = useState<{ text: Maybe<string> }>();
  const isForAll = choice !== undefined && choice.text === text;

  const imagesFrom = useMemo<ImageSources>(() => (isForAll ? 'anywhere' : ownOrigins(app)), [app, isForAll]);

  // Once the file hosts are configured, the browser itself refuses all others.
  const areOthersRefused = Boolean(app.use(Configuration).fileHosts);
  return { imagesFrom, showImages: areOthersRefused ? undefined : () => setChoice({ text }) };
}

interface ProseProps {
  sanitizedHtml: string;
  className?: string;
  /** Offered where images are hidden. */
  onShowImages?: () => void;
}

export function Prose({ sanitizedHtml, className, onShowImages }: ProseProps) {
  const prose = (
    <div className={cn('prose', className)} dangerouslySetInnerHTML={{ __html: sanitizedHtml }} />
  );
  if (!onShowImages || !hidesImages(sanitizedHtml)) return prose;

  return (
    <div>
      {prose}
      <Btn
        size="sm"
        className="mt-2"
        tooltip="They come from another site, which will see that you read this."
        onClick={onShowImages}
      >
        Show Images
      </Btn>
    </div>
  );
}
