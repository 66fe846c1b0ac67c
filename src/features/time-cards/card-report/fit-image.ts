interface Size {
  width: number;
  height: number;
}

/** The largest size, in whole units, at which an image fits a box and keeps its proportions. */
export function fitImage(image: Size, box: Size): Size {
  const isLimitedByWidth = image.width * box.height >= image.height * box.width;

  return {
    width: Math.trunc(isLimitedByWidth ? box.width : (image.width * box.height) / image.height),
    height: Math.trunc(isLimitedByWidth ? (image.height * box.width) / image.width : box.height),
  };
}
