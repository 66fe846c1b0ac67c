import { useEffect, useState } from 'react';
import { cn } from '../theme/cn';

export function Qr({ text, className }: { text: string; className?: string }) {
  const [code, setCode] = useState<{ text: string; src: string | null }>();

  useEffect(() => {
    let isWanted = true;

    import('qrcode')
      .then(({ toDataURL }) => toDataURL(text, { margin: 2, scale: 8 }))
      .then(
        (src) => isWanted && setCode({ text, src }),
        () => isWanted && setCode({ text, src: null }),
      );

    return () => {
      isWanted = false;
    };
  }, [text]);

  if (code?.text !== text) return null;
  if (!code.src) return <span className="text-danger-ink">The QR code could not be made.</span>;

  return (
    <img
      src={code.src}
      alt="QR Code"
      className={cn('size-40 rounded-control [image-rendering:pixelated]', className)}
    />
  );
}
