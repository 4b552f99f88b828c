/*
 * Writes a bitmap as a JPEG file through libjpeg, row by row and without the opacity of its
 * pixels.
 */
#include "land/SaveJpeg.h"

#include <jpeglib.h>

#include <cstdio>
#include <memory>
#include <stdexcept>

void SaveJpeg(const Bitmap& picture, const std::string& path, int quality) {
  const std::unique_ptr<FILE, int (*)(FILE*)> file(std::fopen(path.c_str(), "wb"), std::fclose);
  if (!file) throw std::runtime_error("can't write " + path);
  jpeg_compress_struct image{};
  jpeg_error_mgr errors{};
  image.err = jpeg_std_error(&errors);
  jpeg_create_compress(&image);
  jpeg_stdio_dest(&image, file.get());
  image.image_width = picture.width;
  image.image_height = picture.height;
  image.input_components = 3;
  image.in_color_space = JCS_RGB;
  // Needs the colour space from above, and would overwrite the quality and coding set below.
  jpeg_set_defaults(&image);
  jpeg_set_quality(&image, quality, /*force_baseline=*/TRUE);
  // Fits the Huffman tables to this picture, which makes the file smaller without changing a
  // pixel.
  image.optimize_coding = TRUE;
  jpeg_start_compress(&image, /*write_all_tables=*/TRUE);
  std::vector<JSAMPLE> row;
  for (int y = 0; y < picture.height; ++y) {
    row.clear();
    for (int x = 0; x < picture.width; ++x) {
      const Color color = picture.pixels[y * picture.width + x];
      row.insert(row.end(), {color.r, color.g, color.b});
    }
    JSAMPROW pointer = row.data();
    jpeg_write_scanlines(&image, &pointer, 1);
  }
  // Writes what is still buffered, so it must come before `file` closes on return.
  jpeg_finish_compress(&image);
  jpeg_destroy_compress(&image);
}
