import { useApp } from '@core/services/use-service';
import { hidesImages, type ImageSources } from '@lib/markup/outside-images';
import type { Maybe } from '@lib/values/presence';
import { Configuration } from '@platform/configuration/configuration';
import { ownOrigins } from '@platform/configuration/own-origins';
import { useMemo, useState } from 'react';
import { Btn } from '../buttons/btn';
import { cn } from '../theme/cn';

/**
 * Decides from where the images of a text may load. At first, this is only from our own hosts. The reader can allow all images,
 * but only for this text.
 */
export function useImageChoice(text: Maybe<string>) {
  const app = useApp();
  const [choice, setChoice] = useState<{ text: Maybe<string> }>();
  const isForAll = choice !== undefined && choice.text === text;

  const imagesFrom = useMemo<ImageSources>(() => (isForAll ? 'anywhere' : ownOrigins(app)), [app, isForAll]);

  // If the file hosts are configured, the browser itself blocks all others. So the reader cannot allow them.
  const areOthersRefused = Boolean(app.use(Configuration).fileHosts);
  return { imagesFrom, showImages: areOthersRefused ? undefined : () => setChoice({ text }) };
}

interface ProseProps {
  sanitizedHtml: string;
  className?: string;
  /** Called when the reader wants to see the hidden images. */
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
