import { jsPDF } from 'jspdf';
import { autoTable } from 'jspdf-autotable';
import { fitImage } from './fit-image';

// All lengths are millimetres.
const COLUMN_WIDTHS = [10, 12, 16, 10, 10, 14, 10, 12, 17, 12, 10, 10, 8, 15, 12];
const ROW_WIDTH = COLUMN_WIDTHS.reduce((sum, width) => sum + width);
const MARGIN = 14;
const GAP_ABOVE_IMAGE = 5;

/** Photos are scaled down to this many pixels, which still prints sharply on A4. */
const LONGEST_SIDE = 2000;

interface PrintedCard {
  rows: readonly string[][];
  imageUrls: readonly string[];
}

/**
 * Writes the table, and then a page for each photo with its card's rows. Import this file only when it is needed, because the
 * library is large.
 */
export async function writeReportPdf(
  headings: string[],
  cards: readonly PrintedCard[],
): Promise<{ content: Blob; missingPhotos: number }> {
  let missingPhotos = 0;
  const pdf = new jsPDF({ orientation: 'portrait', unit: 'mm', format: 'a4' });

  drawTable(
    pdf,
    headings,
    cards.flatMap(({ rows }) => rows),
  );

  for (const { rows, imageUrls } of cards) {
    for (const image of await Promise.all(imageUrls.map(loadImage))) {
      if (!image) {
        missingPhotos++;
        continue;
      }
      pdf.addPage();

      const top = drawTable(pdf, headings, rows) + GAP_ABOVE_IMAGE;
      const { width, height } = fitImage(image, {
        width: ROW_WIDTH,
        height: pdf.internal.pageSize.getHeight() - MARGIN - top,
      });

      pdf.addImage(image, 'PNG', MARGIN, top, width, height, undefined, 'MEDIUM');
    }
  }

  return { content: pdf.output('blob'), missingPhotos };
}

/** Returns where the table ends. */
function drawTable(pdf: jsPDF, headings: string[], rows: readonly string[][]): number {
  let bottom = MARGIN;

  autoTable(pdf, {
    head: [headings],
    body: [...rows],
    theme: 'plain',
    startY: MARGIN,
    margin: MARGIN,
    tableWidth: ROW_WIDTH,
    styles: { fontSize: 7, cellPadding: 0.4 },
    headStyles: { halign: 'center' },
    columnStyles: Object.fromEntries(COLUMN_WIDTHS.map((cellWidth, index) => [index, { cellWidth }])),
    didDrawPage({ cursor }) {
      bottom = cursor?.y ?? bottom;
    },
  });

  return bottom;
}

/** Draws a photo the right way up. Returns nothing if the photo cannot be read. */
async function loadImage(url: string): Promise<HTMLCanvasElement | undefined> {
  const image = (await decode(url)) ?? (await decodeAnew(url));
  if (!image) return undefined;

  const canvas = document.createElement('canvas');
  const scale = Math.min(1, LONGEST_SIDE / Math.max(image.width, image.height));

  canvas.width = Math.ceil(image.width * scale);
  canvas.height = Math.ceil(image.height * scale);
  canvas.getContext('2d')?.drawImage(image, 0, 0, canvas.width, canvas.height);

  return canvas;
}

async function decode(url: string): Promise<HTMLImageElement | undefined> {
  const image = new Image();

  image.crossOrigin = 'anonymous';
  image.src = url;

  return image.decode().then(
    () => image,
    () => undefined,
  );
}

/** Loads the photo without the browser's cache. A cached photo may lack the permission to draw it. */
async function decodeAnew(url: string): Promise<HTMLImageElement | undefined> {
  try {
    const response = await fetch(url, { cache: 'reload' });
    const copy = URL.createObjectURL(await response.blob());
    return await decode(copy).finally(() => URL.revokeObjectURL(copy));
  } catch {
    return undefined;
  }
}
