"""Trains the base model of the neural recogniser on what windows.ts has written, and saves it as the app loads it.

Beside its own list of twenty it learns every word of the vocabulary: so it hears the sounds that the angler's own words are
made of. That second list is left out of the saved model.
"""

import json
import math
import os
import sys
import time

import numpy as np
import torch
from torch import nn
from torch.nn.functional import cross_entropy

folder, target, minutes = sys.argv[1], sys.argv[2], float(sys.argv[3])
with open(os.path.join(folder, "vocabulary.json")) as file:
    vocabulary = json.load(file)

LIST = ["_background_noise_", "_unknown_"] + sorted(vocabulary["en"][:18])
MOMENTS, KEPT, BINS = 56, 43, 232
# What is this far below the loudest is silence, in the bytes of a picture: as in spectrogram.ts.
DEPTH = 12 * 255 / 33
BATCH = 64
CHECKED = 3000

torch.manual_seed(1)
torch.set_num_threads(3)

names = [word for words in vocabulary.values() for word in words]
own_label = torch.tensor([0] + [LIST.index(name) if name in LIST else 1 for name in names])

files = sorted(name for name in os.listdir(folder) if name.endswith(".bin"))
records = np.concatenate(
    [
        data[: len(data) // (2 + MOMENTS * BINS) * (2 + MOMENTS * BINS)].reshape(-1, 2 + MOMENTS * BINS)
        for data in (np.memmap(os.path.join(folder, name), np.uint8, "r") for name in files)
    ]
)
labels = torch.from_numpy(records[:, 0].astype(np.int64) + 256 * records[:, 1])
pictures = torch.from_numpy(records[:, 2:].reshape(-1, MOMENTS, BINS))
print(len(labels), "examples,", len(names), "words", flush=True)


class Model(nn.Module):
    def __init__(self):
        super().__init__()
        self.first = nn.Conv2d(1, 8, (2, 8))
        self.second = nn.Conv2d(8, 32, (2, 4))
        self.third = nn.Conv2d(32, 32, (2, 4))
        self.fourth = nn.Conv2d(32, 32, (2, 4))
        # Dense layers, written as convolutions over all that is left of the picture: these are many times faster.
        self.dense = nn.Conv2d(32, 2000, (2, 11))
        self.own = nn.Conv2d(2000, len(LIST), 1)
        self.all = nn.Conv2d(2000, len(names) + 1, 1)
        # Batch normalisation makes it learn in a fraction of the time. Saving merges it into the layers before it.
        self.even = nn.ModuleList(nn.BatchNorm2d(size) for size in (32, 32, 32, 2000))
        self.drop = nn.Dropout(0.1)
        self.drop_more = nn.Dropout(0.3)
        self.pool = nn.MaxPool2d(2)
        self.last_pool = nn.MaxPool2d(2, (1, 2))

    def forward(self, x):
        x = x.unsqueeze(1).contiguous(memory_format=torch.channels_last)
        x = self.pool(self.first(x)).relu()
        x = self.pool(self.even[0](self.second(x))).relu()
        x = self.pool(self.even[1](self.third(x))).relu()
        x = self.last_pool(self.even[2](self.fourth(x))).relu()
        x = self.drop_more(self.even[3](self.dense(self.drop(x))).relu())
        return self.own(x).flatten(1), self.all(x).flatten(1)


def cut(chosen, starts):
    """A second of each picture, made independent of how loud it was."""
    x = torch.stack([pictures[i, start : start + KEPT] for i, start in zip(chosen.tolist(), starts)]).float()
    x = torch.maximum(x, x.amax((1, 2), keepdim=True) - DEPTH)
    return (x - x.mean((1, 2), keepdim=True)) / (x.std((1, 2), keepdim=True) + 1e-6)


def check(model):
    model.eval()
    right = own_right = 0
    with torch.no_grad():
        for chosen in torch.arange(len(labels) - CHECKED, len(labels)).split(BATCH):
            own, all_words = model(cut(chosen, [7] * len(chosen)))
            right += (all_words.argmax(1) == labels[chosen]).sum().item()
            own_right += (own.argmax(1) == own_label[labels[chosen]]).sum().item()
    model.train()
    return f"{own_right / CHECKED:.3f} of its list, {right / CHECKED:.3f} of all words right"


def joined(layer, even):
    """Kernel and bias of a layer, with its batch normalisation merged in."""
    kernel, bias = layer.weight, layer.bias
    if even:
        factor = even.weight / torch.sqrt(even.running_var + even.eps)
        kernel = kernel * factor[:, None, None, None]
        bias = (bias - even.running_mean) * factor + even.bias
    return kernel.permute(2, 3, 1, 0), bias


def save(model):
    """The weights a byte each, in two files, with the layers that read them."""
    convolutions = [(model.first, None), *zip([model.second, model.third, model.fourth], model.even)]
    weights = []
    for number, layer in enumerate(convolutions, 1):
        kernel, bias = joined(*layer)
        weights += [(f"conv2d_{number}/kernel", kernel), (f"conv2d_{number}/bias", bias)]
    for number, layer in enumerate([(model.dense, model.even[3]), (model.own, None)], 1):
        kernel, bias = joined(*layer)
        weights += [(f"dense_{number}/kernel", kernel.flatten(0, 2)), (f"dense_{number}/bias", bias)]

    data, entries = b"", []
    for name, values in weights:
        values = values.detach().contiguous().numpy()
        low = float(values.min())
        scale = (float(values.max()) - low) / 255 or 1.0
        data += np.round((values - low) / scale).astype(np.uint8).tobytes()
        quantization = {"dtype": "uint8", "min": low, "scale": scale, "original_dtype": "float32"}
        entries.append({"name": name, "shape": list(values.shape), "dtype": "float32", "quantization": quantization})

    def layer(kind, name, **config):
        return {"class_name": kind, "config": {"name": name, "trainable": True, **config}}

    def convolution(number, filters, kernel, **config):
        settings = {"strides": [1, 1], "padding": "valid", "data_format": "channels_last", "activation": "relu"}
        return layer("Conv2D", f"conv2d_{number}", filters=filters, kernel_size=kernel, **settings, **config)

    def pooling(number, strides):
        settings = {"pool_size": [2, 2], "padding": "valid", "data_format": "channels_last"}
        return layer("MaxPooling2D", f"max_pooling2d_{number}", strides=strides, **settings)

    layers = [
        convolution(1, 8, [2, 8], batch_input_shape=[None, KEPT, BINS, 1], dtype="float32"),
        pooling(1, [2, 2]),
        convolution(2, 32, [2, 4]),
        pooling(2, [2, 2]),
        convolution(3, 32, [2, 4]),
        pooling(3, [2, 2]),
        convolution(4, 32, [2, 4]),
        pooling(4, [1, 2]),
        layer("Flatten", "flatten_1"),
        layer("Dropout", "dropout_1", rate=0.25),
        layer("Dense", "dense_1", units=2000, activation="relu"),
        layer("Dropout", "dropout_2", rate=0.5),
        layer("Dense", "dense_2", units=len(LIST), activation="softmax"),
    ]
    os.makedirs(target, exist_ok=True)
    half = len(data) // 2
    shards = {"group1-shard1of2": data[:half], "group1-shard2of2": data[half:]}
    for name, part in shards.items():
        with open(os.path.join(target, name), "wb") as file:
            file.write(part)
    topology = {"class_name": "Sequential", "config": {"name": "speech_commands", "layers": layers}}
    manifest = [{"paths": list(shards), "weights": entries}]
    described = {
        "model.json": {
            "format": "layers-model",
            "modelTopology": {"keras_version": "2.1.6", "backend": "tensorflow", "model_config": topology},
            "weightsManifest": manifest,
        },
        "metadata.json": {"wordLabels": LIST, "frameSize": BINS},
    }
    for name, content in described.items():
        with open(os.path.join(target, name), "w") as file:
            json.dump(content, file)


# With the channels last in memory everything is many times faster.
model = Model().to(memory_format=torch.channels_last)
optimizer = torch.optim.Adam(model.parameters())
trained = len(labels) - CHECKED
started = time.time()
turn = 0
# The training has a given time, not a number of epochs: the learning rate grows for a fifth of it, and shrinks until its end.
while (passed := (time.time() - started) / 60 / minutes) < 1:
    for group in optimizer.param_groups:
        group["lr"] = 2e-3 * (0.1 + 0.9 * passed / 0.2 if passed < 0.2 else 0.5 + 0.5 * math.cos(math.pi * (passed - 0.2) / 0.8))
    chosen = torch.randint(trained, (BATCH,))
    own, all_words = model(cut(chosen, np.random.randint(0, MOMENTS - KEPT + 1, BATCH)))
    loss = cross_entropy(own, own_label[labels[chosen]]) + cross_entropy(all_words, labels[chosen])
    optimizer.zero_grad()
    loss.backward()
    optimizer.step()
    turn += 1
    if turn % 50 == 0:
        print(f"{100 * passed:.0f} %, {turn * BATCH} examples: {loss.item():.2f}", flush=True)
    if turn % 300 == 0:
        save(model)
print(check(model))
save(model)
