import { RotateCw } from 'lucide-react';
import { useState } from 'react';
import { Btn } from '../buttons/btn';
import { cn } from '../theme/cn';

const ROTATIONS = ['rotate-0', 'rotate-90', 'rotate-180'];

/** Shows a photo that the user can turn, because photos of tickets often lie on their side. */
export function ImageRotation({ src, alt }: { src: string; alt: string }) {
  const [rotation, setRotation] = useState(0);

  return (
    <div className="relative mx-auto aspect-square w-full max-w-[70dvh] overflow-hidden rounded-control bg-sunken">
      <img
        src={src}
        alt={alt}
        className={cn('size-full object-contain motion-safe:transition-transform', ROTATIONS[rotation])}
      />
      <Btn
        icon={RotateCw}
        aria-label="Rotate image"
        className="absolute top-2 right-2"
        onClick={() => setRotation((rotation + 1) % ROTATIONS.length)}
      />
    </div>
  );
}
