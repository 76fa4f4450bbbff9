/** That a product has a picture. The version changes with the picture. */
export interface ProductPicture {
  productId: number;
  version: number;
}

/** The same for a packaging with a picture of its own. */
export interface PackagingPicture {
  packagingId: number;
  version: number;
}

export interface PictureRequest {
  /** A data URL of a JPEG. */
  image: string;
}
