#include "engine/ImageFile.h"

#include <jpeglib.h>
#include <png.h>

#include <algorithm>
#include <csetjmp>

#include "engine/Log.h"

namespace {

bool IsSizeSound(unsigned width, unsigned height) {
  return width > 0 && height > 0 && width <= longestImageSide && height <= longestImageSide;
}

std::optional<Bitmap> ReadPng(std::string_view file) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) return {};
  image.format = PNG_FORMAT_RGBA;
  if (!IsSizeSound(image.width, image.height)) {
    png_image_free(&image);
    return {};
  }
  Bitmap bitmap(static_cast<int>(image.width), static_cast<int>(image.height));
  // The other arguments mean: no background colour, no gaps between the rows, and no palette.
  if (!png_image_finish_read(&image, nullptr, bitmap.pixels.data(), 0, nullptr)) return {};
  return bitmap;
}

// The JPEG library reports errors by longjmp, which calls no destructors. So once a function has
// called setjmp, it must not create objects that have a destructor.
struct JpegReader {
  jpeg_decompress_struct image{};
  jpeg_error_mgr errors{};
  std::jmp_buf whenBroken{};

  // Prepares the library, and tells it what to do if the file is damaged.
  JpegReader() {
    image.err = jpeg_std_error(&errors);
    image.client_data = this;
    // The library forbids that this function returns, so it jumps back to the last setjmp.
    errors.error_exit = [](j_common_ptr broken) {
      std::longjmp(static_cast<JpegReader*>(broken->client_data)->whenBroken, 1);
    };
    errors.output_message = [](j_common_ptr) {};
    jpeg_create_decompress(&image);
  }
  ~JpegReader() { jpeg_destroy_decompress(&image); }

  bool ReadHead(std::string_view file, int leastWidth) {
    if (setjmp(whenBroken)) return false;
    jpeg_mem_src(&image, reinterpret_cast<const unsigned char*>(file.data()), file.size());
    jpeg_read_header(&image, TRUE);
    image.out_color_space = JCS_EXT_RGBA;
    if (!IsSizeSound(image.image_width, image.image_height)) return false;
    // The library can make the picture smaller while it decodes: to 1/8, 2/8 … 8/8 of its size.
    const int width = static_cast<int>(image.image_width);
    const int eighths = (8 * leastWidth + width - 1) / width;  // rounded up
    image.scale_num = std::clamp(eighths, 1, 8);
    image.scale_denom = 8;
    jpeg_calc_output_dimensions(&image);
    return true;
  }
  // If the file is damaged, the library jumps back to setjmp, which then returns 1.
  bool Begin() {
    if (setjmp(whenBroken)) return false;
    jpeg_start_decompress(&image);
    return true;
  }
  // Reads the next rows of the picture into a bitmap, from its row `first` to the one before `end`.
  bool ReadRows(Bitmap& bitmap, int first, int end) {
    if (setjmp(whenBroken)) return false;
    for (int y = first; y < end; ++y) {
      auto* row = reinterpret_cast<JSAMPROW>(&bitmap.At(0, y));
      jpeg_read_scanlines(&image, &row, 1);
    }
    return true;
  }
  int Width() const { return static_cast<int>(image.output_width); }
  int Height() const { return static_cast<int>(image.output_height); }
};

std::optional<Bitmap> ReadJpeg(std::string_view file, int leastWidth) {
  JpegReader reader;
  if (!reader.ReadHead(file, leastWidth)) return {};
  Bitmap bitmap(reader.Width(), reader.Height());
  if (!reader.Begin() || !reader.ReadRows(bitmap, 0, bitmap.height)) return {};
  return bitmap;
}

}  // namespace

std::optional<Bitmap> ReadImage(std::string_view file, int leastWidth) {
  auto bitmap = file.starts_with("\x89PNG") ? ReadPng(file) : ReadJpeg(file, leastWidth);
  if (!bitmap) Log::Warning("a file of {} bytes is not a valid picture", file.size());
  return bitmap;
}

bool ReadJpegInBands(std::string_view file, int leastWidth,
                     const std::function<void(const ImageBand&)>& take) {
  constexpr int mostRows = 256;  // of a band
  JpegReader reader;
  if (!reader.ReadHead(file, leastWidth) || !reader.Begin()) return false;
  const int height = reader.Height();
  int top = 0;        // of the band in the picture
  int rowsKnown = 0;  // at the top of the band, from the one before
  Bitmap band(reader.Width(), mostRows);
  while (true) {
    band.height = std::min(mostRows, height - top);
    if (!reader.ReadRows(band, rowsKnown, band.height)) return false;
    take({band, top, height});
    const int lastRow = band.height - 1;
    if (top + lastRow == height - 1) return true;
    std::copy_n(&band.At(0, lastRow), band.width, &band.At(0, 0));
    top += lastRow;
    rowsKnown = 1;
  }
}
